CREATE TABLE `attachment_sets` (
	`btid` integer PRIMARY KEY NOT NULL,
	`yhm` integer NOT NULL,
	`bt` text NOT NULL,
	`sx` integer DEFAULT 0 NOT NULL,
	FOREIGN KEY (`yhm`) REFERENCES `staff`(`yhm`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE UNIQUE INDEX `attachment_sets_of_owner` ON `attachment_sets` (`yhm`,`bt`);--> statement-breakpoint
CREATE TABLE `certificates` (
	`ggid` integer PRIMARY KEY NOT NULL,
	`mc` text NOT NULL,
	`sx` integer DEFAULT 0 NOT NULL
);
--> statement-breakpoint
CREATE UNIQUE INDEX `certificates_mc_unique` ON `certificates` (`mc`);--> statement-breakpoint
CREATE TABLE `column_administrators` (
	`yhm` integer NOT NULL,
	`lmid` integer NOT NULL,
	PRIMARY KEY(`yhm`, `lmid`),
	FOREIGN KEY (`yhm`) REFERENCES `users`(`yhm`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE INDEX `administrators_of_column` ON `column_administrators` (`lmid`);--> statement-breakpoint
CREATE TABLE `column_rights` (
	`yhm` integer NOT NULL,
	`lmid` integer NOT NULL,
	PRIMARY KEY(`yhm`, `lmid`),
	FOREIGN KEY (`yhm`) REFERENCES `users`(`yhm`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE INDEX `holders_of_column` ON `column_rights` (`lmid`);--> statement-breakpoint
CREATE TABLE `customer_categories` (
	`ggid` integer PRIMARY KEY NOT NULL,
	`mc` text NOT NULL,
	`sx` integer DEFAULT 0 NOT NULL
);
--> statement-breakpoint
CREATE UNIQUE INDEX `customer_categories_mc_unique` ON `customer_categories` (`mc`);--> statement-breakpoint
CREATE TABLE `customers` (
	`yhm` integer PRIMARY KEY NOT NULL,
	`khbh` text NOT NULL,
	`jblb` integer,
	FOREIGN KEY (`yhm`) REFERENCES `users`(`yhm`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`jblb`) REFERENCES `customer_categories`(`ggid`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE UNIQUE INDEX `customers_khbh_unique` ON `customers` (`khbh`);--> statement-breakpoint
CREATE TABLE `leaders` (
	`lx` text NOT NULL,
	`yhm` integer NOT NULL,
	`sx` integer NOT NULL,
	PRIMARY KEY(`lx`, `yhm`),
	FOREIGN KEY (`yhm`) REFERENCES `staff`(`yhm`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE TABLE `post_history` (
	`id` integer PRIMARY KEY NOT NULL,
	`yhm` integer NOT NULL,
	`gwbmmc` text NOT NULL,
	`gwmc` text NOT NULL,
	`ksrq` text NOT NULL,
	`jsrq` text,
	FOREIGN KEY (`yhm`) REFERENCES `staff`(`yhm`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE INDEX `posts_of_staff` ON `post_history` (`yhm`);--> statement-breakpoint
CREATE TABLE `posts` (
	`gwid` integer PRIMARY KEY NOT NULL,
	`bmid` integer NOT NULL,
	`gwmc` text NOT NULL,
	`gwsx` integer DEFAULT 0 NOT NULL,
	`gwzz` text DEFAULT '' NOT NULL,
	FOREIGN KEY (`bmid`) REFERENCES `units`(`bmid`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE UNIQUE INDEX `posts_of_unit` ON `posts` (`bmid`,`gwmc`);--> statement-breakpoint
CREATE TABLE `set_pictures` (
	`id` integer PRIMARY KEY NOT NULL,
	`btid` integer NOT NULL,
	`fj` text NOT NULL,
	FOREIGN KEY (`btid`) REFERENCES `attachment_sets`(`btid`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE UNIQUE INDEX `set_pictures_fj_unique` ON `set_pictures` (`fj`);--> statement-breakpoint
CREATE INDEX `pictures_of_set` ON `set_pictures` (`btid`);--> statement-breakpoint
CREATE TABLE `staff` (
	`yhm` integer PRIMARY KEY NOT NULL,
	`yggh` text DEFAULT '' NOT NULL,
	`xb` text NOT NULL,
	`ygsx` integer DEFAULT 0 NOT NULL,
	`ygsxbm` integer DEFAULT 0 NOT NULL,
	`sfkq` text DEFAULT '考勤' NOT NULL,
	`rzsj` text DEFAULT '' NOT NULL,
	`zzrq` text DEFAULT '' NOT NULL,
	`bz` text DEFAULT '' NOT NULL,
	`ygzp` text DEFAULT '' NOT NULL,
	`csrq` text DEFAULT '' NOT NULL,
	`zssr` text DEFAULT '' NOT NULL,
	`mz` text DEFAULT '' NOT NULL,
	`hf` text DEFAULT '' NOT NULL,
	`sg` text DEFAULT '' NOT NULL,
	`tz` text DEFAULT '' NOT NULL,
	`hkszd` text DEFAULT '' NOT NULL,
	`xjzd` text DEFAULT '' NOT NULL,
	`sfzh` text DEFAULT '' NOT NULL,
	`sjh` text DEFAULT '' NOT NULL,
	`yjlxr` text DEFAULT '' NOT NULL,
	`yjdh` text DEFAULT '' NOT NULL,
	`jpdj` text DEFAULT '' NOT NULL,
	`jprq` text DEFAULT '' NOT NULL,
	`bgrj` text DEFAULT '' NOT NULL,
	`xlcc` text DEFAULT '' NOT NULL,
	`xl` text DEFAULT '' NOT NULL,
	`zy` text DEFAULT '' NOT NULL,
	`byxx` text DEFAULT '' NOT NULL,
	`sftz` text DEFAULT '' NOT NULL,
	FOREIGN KEY (`yhm`) REFERENCES `users`(`yhm`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE TABLE `staff_certificates` (
	`yhm` integer NOT NULL,
	`zsid` integer NOT NULL,
	`riqi` text NOT NULL,
	PRIMARY KEY(`yhm`, `zsid`),
	FOREIGN KEY (`yhm`) REFERENCES `staff`(`yhm`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`zsid`) REFERENCES `certificates`(`ggid`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE INDEX `holders_of_certificate` ON `staff_certificates` (`zsid`);--> statement-breakpoint
CREATE TABLE `staff_units` (
	`yhm` integer NOT NULL,
	`bmid` integer NOT NULL,
	`main` integer NOT NULL,
	`gwid` integer,
	PRIMARY KEY(`yhm`, `bmid`),
	FOREIGN KEY (`yhm`) REFERENCES `staff`(`yhm`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`bmid`) REFERENCES `units`(`bmid`) ON UPDATE no action ON DELETE no action,
	FOREIGN KEY (`gwid`) REFERENCES `posts`(`gwid`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE UNIQUE INDEX `main_unit_of_staff` ON `staff_units` (`yhm`) WHERE main = 1;--> statement-breakpoint
CREATE INDEX `staff_of_unit` ON `staff_units` (`bmid`);--> statement-breakpoint
CREATE TABLE `submitted_certificates` (
	`yhm` integer NOT NULL,
	`zsid` integer NOT NULL,
	`riqi` text NOT NULL,
	PRIMARY KEY(`yhm`, `zsid`),
	FOREIGN KEY (`yhm`) REFERENCES `submitted_details`(`yhm`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`zsid`) REFERENCES `certificates`(`ggid`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE INDEX `submitters_of_certificate` ON `submitted_certificates` (`zsid`);--> statement-breakpoint
CREATE TABLE `submitted_details` (
	`yhm` integer PRIMARY KEY NOT NULL,
	`csrq` text DEFAULT '' NOT NULL,
	`zssr` text DEFAULT '' NOT NULL,
	`mz` text DEFAULT '' NOT NULL,
	`hf` text DEFAULT '' NOT NULL,
	`sg` text DEFAULT '' NOT NULL,
	`tz` text DEFAULT '' NOT NULL,
	`hkszd` text DEFAULT '' NOT NULL,
	`xjzd` text DEFAULT '' NOT NULL,
	`sfzh` text DEFAULT '' NOT NULL,
	`sjh` text DEFAULT '' NOT NULL,
	`yjlxr` text DEFAULT '' NOT NULL,
	`yjdh` text DEFAULT '' NOT NULL,
	`jpdj` text DEFAULT '' NOT NULL,
	`jprq` text DEFAULT '' NOT NULL,
	`bgrj` text DEFAULT '' NOT NULL,
	`xlcc` text DEFAULT '' NOT NULL,
	`xl` text DEFAULT '' NOT NULL,
	`zy` text DEFAULT '' NOT NULL,
	`byxx` text DEFAULT '' NOT NULL,
	`sftz` text DEFAULT '' NOT NULL,
	`sfsp` text DEFAULT '0' NOT NULL,
	`xgtjrq` text NOT NULL,
	`shtjrq` text DEFAULT '' NOT NULL,
	`shyj` text DEFAULT '' NOT NULL,
	FOREIGN KEY (`yhm`) REFERENCES `staff`(`yhm`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE INDEX `submitted_details_by_state` ON `submitted_details` (`sfsp`);--> statement-breakpoint
CREATE TABLE `supervised_units` (
	`yhm` integer NOT NULL,
	`bmid` integer NOT NULL,
	PRIMARY KEY(`yhm`, `bmid`),
	FOREIGN KEY (`yhm`) REFERENCES `staff`(`yhm`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`bmid`) REFERENCES `units`(`bmid`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE INDEX `supervisors_of_unit` ON `supervised_units` (`bmid`);--> statement-breakpoint
CREATE TABLE `unit_managers` (
	`bmid` integer NOT NULL,
	`yhm` integer NOT NULL,
	PRIMARY KEY(`bmid`, `yhm`),
	FOREIGN KEY (`bmid`) REFERENCES `units`(`bmid`) ON UPDATE no action ON DELETE no action,
	FOREIGN KEY (`yhm`) REFERENCES `staff`(`yhm`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE INDEX `units_of_manager` ON `unit_managers` (`yhm`);--> statement-breakpoint
CREATE TABLE `units` (
	`bmid` integer PRIMARY KEY NOT NULL,
	`bmmc` text NOT NULL,
	`bmsx` integer DEFAULT 0 NOT NULL,
	`bmlx` text NOT NULL,
	`sjid` integer,
	`swsj8` text DEFAULT '' NOT NULL,
	`swsj12` text DEFAULT '' NOT NULL,
	`zwsj12` text DEFAULT '' NOT NULL,
	`xwsj13` text DEFAULT '' NOT NULL,
	`xwsj17` text DEFAULT '' NOT NULL,
	`kqlbid` integer,
	`gsjhfzr` integer,
	`gsjhspr` integer,
	FOREIGN KEY (`sjid`) REFERENCES `units`(`bmid`) ON UPDATE no action ON DELETE no action,
	FOREIGN KEY (`gsjhfzr`) REFERENCES `staff`(`yhm`) ON UPDATE no action ON DELETE set null,
	FOREIGN KEY (`gsjhspr`) REFERENCES `staff`(`yhm`) ON UPDATE no action ON DELETE set null,
	CONSTRAINT "parent_is_older" CHECK(sjid < bmid)
);
--> statement-breakpoint
CREATE UNIQUE INDEX `units_of_parent` ON `units` (`sjid`,`bmmc`);--> statement-breakpoint
CREATE TABLE `pictures` (
	`fj` text PRIMARY KEY NOT NULL,
	`mlstr` text NOT NULL,
	`sub_folder` text NOT NULL,
	`yhm` integer NOT NULL,
	`rqsj` text NOT NULL
);
--> statement-breakpoint
CREATE TABLE `turns` (
	`id` integer PRIMARY KEY NOT NULL,
	`lx` text NOT NULL,
	`request` integer NOT NULL,
	`yhm` integer NOT NULL,
	`level` integer DEFAULT 1 NOT NULL,
	`outcome` text,
	`since` text NOT NULL,
	`done` text,
	FOREIGN KEY (`yhm`) REFERENCES `users`(`yhm`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE INDEX `turns_of_person` ON `turns` (`yhm`,`outcome`,`lx`,`request`);--> statement-breakpoint
CREATE INDEX `turns_of_request` ON `turns` (`lx`,`request`,`level`);--> statement-breakpoint
CREATE TABLE `messages` (
	`id` integer PRIMARY KEY NOT NULL,
	`yhm` integer NOT NULL,
	`nr` text NOT NULL,
	FOREIGN KEY (`yhm`) REFERENCES `users`(`yhm`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE INDEX `messages_of_user` ON `messages` (`yhm`);--> statement-breakpoint
CREATE TABLE `operation_log` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`yhm` integer,
	`xm` text NOT NULL,
	`cz` text NOT NULL,
	`fields` text NOT NULL,
	`rqsj` text NOT NULL
);
--> statement-breakpoint
CREATE INDEX `operation_log_by_time` ON `operation_log` (`rqsj`);--> statement-breakpoint
CREATE TABLE `sessions` (
	`yhm` integer PRIMARY KEY NOT NULL,
	`key_hash` text NOT NULL,
	`cid` text NOT NULL,
	`since` text NOT NULL,
	FOREIGN KEY (`yhm`) REFERENCES `users`(`yhm`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE UNIQUE INDEX `sessions_keyHash_unique` ON `sessions` (`key_hash`);--> statement-breakpoint
CREATE TABLE `users` (
	`yhm` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`dlm` text NOT NULL,
	`mm` text NOT NULL,
	`xm` text NOT NULL,
	`yhlx` text NOT NULL,
	`lgrq` text
);
--> statement-breakpoint
CREATE UNIQUE INDEX `users_dlm_unique` ON `users` (`dlm`);--> statement-breakpoint
CREATE TABLE `leave_requests` (
	`id` integer PRIMARY KEY NOT NULL,
	`sqr` integer NOT NULL,
	`riqi` text NOT NULL,
	`state` text DEFAULT 'pending' NOT NULL,
	`thyj` text DEFAULT '' NOT NULL,
	`ksrq` text NOT NULL,
	`jsrq` text NOT NULL,
	`qjlx` text NOT NULL,
	`qjts` text NOT NULL,
	`qjxs` text NOT NULL,
	`qjsm` text NOT NULL,
	`bjfj` text NOT NULL,
	FOREIGN KEY (`sqr`) REFERENCES `users`(`yhm`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE INDEX `leave_of_applicant` ON `leave_requests` (`sqr`,`riqi`);--> statement-breakpoint
CREATE INDEX `leave_of_month` ON `leave_requests` (`riqi`);--> statement-breakpoint
CREATE TABLE `overtime_requests` (
	`id` integer PRIMARY KEY NOT NULL,
	`sqr` integer NOT NULL,
	`riqi` text NOT NULL,
	`state` text DEFAULT 'pending' NOT NULL,
	`thyj` text DEFAULT '' NOT NULL,
	`ksrq` text NOT NULL,
	`jsrq` text NOT NULL,
	`jbxs` text NOT NULL,
	`jbsm` text NOT NULL,
	`zpfj` text NOT NULL,
	`jbyhmstr` text NOT NULL,
	`jbrxmstr` text NOT NULL,
	FOREIGN KEY (`sqr`) REFERENCES `users`(`yhm`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE INDEX `overtime_of_applicant` ON `overtime_requests` (`sqr`,`riqi`);--> statement-breakpoint
CREATE INDEX `overtime_of_month` ON `overtime_requests` (`riqi`);