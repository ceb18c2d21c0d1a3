CREATE TABLE `attendance_months` (
	`month` text PRIMARY KEY NOT NULL,
	`days` text NOT NULL
);
--> statement-breakpoint
CREATE TABLE `attendance_category_persons` (
	`ggid` integer NOT NULL,
	`yhm` integer NOT NULL,
	`sx` integer NOT NULL,
	PRIMARY KEY(`ggid`, `yhm`),
	FOREIGN KEY (`ggid`) REFERENCES `attendance_categories`(`ggid`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`yhm`) REFERENCES `staff`(`yhm`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE TABLE `clock_ins` (
	`id` integer PRIMARY KEY NOT NULL,
	`riqi` text NOT NULL,
	`sj` text NOT NULL,
	`yhm` integer NOT NULL,
	`lx` text NOT NULL,
	`late` integer NOT NULL,
	`gzsx` text NOT NULL,
	`qtgz` text NOT NULL,
	`wz` text NOT NULL,
	`dz` text NOT NULL,
	`dzjd` text NOT NULL,
	`dzwd` text NOT NULL,
	`jd` text NOT NULL,
	`wd` text NOT NULL,
	FOREIGN KEY (`yhm`) REFERENCES `staff`(`yhm`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE UNIQUE INDEX `clock_ins_of_day` ON `clock_ins` (`riqi`,`yhm`,`lx`);--> statement-breakpoint
CREATE TABLE `common_positions` (
	`id` integer PRIMARY KEY NOT NULL,
	`mc` text NOT NULL,
	`dz` text NOT NULL,
	`jd` text NOT NULL,
	`wd` text NOT NULL
);
--> statement-breakpoint
CREATE UNIQUE INDEX `positions_by_name` ON `common_positions` (`mc`,`dz`);--> statement-breakpoint
CREATE UNIQUE INDEX `positions_by_point` ON `common_positions` (`jd`,`wd`);--> statement-breakpoint
CREATE TABLE `missed_clock_ins` (
	`id` integer PRIMARY KEY NOT NULL,
	`ksrq` text NOT NULL,
	`jsrq` text NOT NULL,
	`lx` text NOT NULL,
	`lx1` text NOT NULL,
	`sm` text NOT NULL,
	`splx` text NOT NULL,
	FOREIGN KEY (`id`) REFERENCES `records`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE INDEX `missed_clock_ins_by_span` ON `missed_clock_ins` (`jsrq`,`ksrq`);--> statement-breakpoint
CREATE TABLE `batch_items` (
	`ggid` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`record` integer NOT NULL,
	`mc` text NOT NULL,
	`hundredths` integer NOT NULL,
	FOREIGN KEY (`record`) REFERENCES `records`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE INDEX `items_of_record` ON `batch_items` (`record`);--> statement-breakpoint
CREATE TABLE `retired_keys` (
	`source` text PRIMARY KEY NOT NULL,
	`highest` integer NOT NULL
);
--> statement-breakpoint
CREATE TABLE `attendance_categories` (
	`ggid` integer PRIMARY KEY NOT NULL,
	`mc` text NOT NULL,
	`sx` integer DEFAULT 0 NOT NULL
);
--> statement-breakpoint
CREATE UNIQUE INDEX `attendance_categories_mc_unique` ON `attendance_categories` (`mc`);--> statement-breakpoint
CREATE TABLE `claims` (
	`id` integer PRIMARY KEY NOT NULL,
	`bxsm` text NOT NULL,
	`splx` text NOT NULL,
	`fkspr` integer,
	`fkfs` text DEFAULT '' NOT NULL,
	`fkrq` text DEFAULT '' NOT NULL,
	FOREIGN KEY (`id`) REFERENCES `records`(`id`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`fkspr`) REFERENCES `users`(`yhm`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE TABLE `expense_categories` (
	`ggid` integer PRIMARY KEY NOT NULL,
	`mc` text NOT NULL,
	`sx` integer DEFAULT 0 NOT NULL
);
--> statement-breakpoint
CREATE UNIQUE INDEX `expense_categories_mc_unique` ON `expense_categories` (`mc`);--> statement-breakpoint
CREATE TABLE `filed_expenses` (
	`item` integer PRIMARY KEY NOT NULL,
	`lb` integer NOT NULL,
	FOREIGN KEY (`item`) REFERENCES `batch_items`(`ggid`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`lb`) REFERENCES `expense_categories`(`ggid`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE INDEX `expenses_of_category` ON `filed_expenses` (`lb`);--> statement-breakpoint
CREATE TABLE `cost_branches` (
	`ggid` integer PRIMARY KEY NOT NULL,
	`zh` text NOT NULL,
	`khh` text NOT NULL,
	`skrxm` text NOT NULL,
	`fzr` integer NOT NULL,
	`fkspr` integer NOT NULL,
	`fkr` integer NOT NULL,
	`lrr` integer,
	FOREIGN KEY (`ggid`) REFERENCES `units`(`bmid`) ON UPDATE no action ON DELETE no action,
	FOREIGN KEY (`fzr`) REFERENCES `staff`(`yhm`) ON UPDATE no action ON DELETE no action,
	FOREIGN KEY (`fkspr`) REFERENCES `staff`(`yhm`) ON UPDATE no action ON DELETE no action,
	FOREIGN KEY (`fkr`) REFERENCES `staff`(`yhm`) ON UPDATE no action ON DELETE no action,
	FOREIGN KEY (`lrr`) REFERENCES `staff`(`yhm`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE INDEX `cost_branches_of_clerk` ON `cost_branches` (`lrr`);--> statement-breakpoint
CREATE TABLE `cost_records` (
	`id` integer PRIMARY KEY NOT NULL,
	`fgsid` integer NOT NULL,
	`riqi` text NOT NULL,
	`zh` text,
	`khh` text,
	`skrxm` text,
	FOREIGN KEY (`id`) REFERENCES `records`(`id`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`fgsid`) REFERENCES `cost_branches`(`ggid`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE UNIQUE INDEX `cost_records_of_branch` ON `cost_records` (`fgsid`,`riqi`);--> statement-breakpoint
CREATE TABLE `own_phones` (
	`yhm` integer PRIMARY KEY NOT NULL,
	`mark_hash` text NOT NULL,
	FOREIGN KEY (`yhm`) REFERENCES `users`(`yhm`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE TABLE `replaced_keys` (
	`key_hash` text PRIMARY KEY NOT NULL,
	`day` text NOT NULL
);
--> statement-breakpoint
CREATE TABLE `purchase_categories` (
	`ggid` integer PRIMARY KEY NOT NULL,
	`mc` text NOT NULL,
	`sx` integer DEFAULT 0 NOT NULL,
	`fzr` integer NOT NULL,
	FOREIGN KEY (`fzr`) REFERENCES `users`(`yhm`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE UNIQUE INDEX `purchase_categories_mc_unique` ON `purchase_categories` (`mc`);--> statement-breakpoint
CREATE TABLE `purchases` (
	`id` integer PRIMARY KEY NOT NULL,
	`sm` text NOT NULL,
	`bz` text NOT NULL,
	`lbid` integer,
	`cgfsbz` text DEFAULT '' NOT NULL,
	FOREIGN KEY (`id`) REFERENCES `records`(`id`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`lbid`) REFERENCES `purchase_categories`(`ggid`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE INDEX `purchases_of_category` ON `purchases` (`lbid`);--> statement-breakpoint
CREATE TABLE `seal_categories` (
	`ggid` integer PRIMARY KEY NOT NULL,
	`mc` text NOT NULL,
	`sx` integer DEFAULT 0 NOT NULL
);
--> statement-breakpoint
CREATE UNIQUE INDEX `seal_categories_mc_unique` ON `seal_categories` (`mc`);--> statement-breakpoint
CREATE TABLE `seal_requests` (
	`id` integer PRIMARY KEY NOT NULL,
	`sysm` text NOT NULL,
	`syxs` text NOT NULL,
	`yzlb` integer NOT NULL,
	`qdr` integer NOT NULL,
	FOREIGN KEY (`id`) REFERENCES `records`(`id`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`yzlb`) REFERENCES `seal_categories`(`ggid`) ON UPDATE no action ON DELETE no action,
	FOREIGN KEY (`qdr`) REFERENCES `users`(`yhm`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE TABLE `cars` (
	`ggid` integer PRIMARY KEY NOT NULL,
	`mc` text NOT NULL,
	`sx` integer DEFAULT 0 NOT NULL,
	`zt` text DEFAULT '可用' NOT NULL,
	`sm` text DEFAULT '' NOT NULL
);
--> statement-breakpoint
CREATE UNIQUE INDEX `cars_mc_unique` ON `cars` (`mc`);--> statement-breakpoint
CREATE TABLE `drivers` (
	`yhm` integer PRIMARY KEY NOT NULL,
	`sx` integer NOT NULL,
	`zt` text DEFAULT '可用' NOT NULL,
	FOREIGN KEY (`yhm`) REFERENCES `staff`(`yhm`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE TABLE `vehicle_bookings` (
	`id` integer PRIMARY KEY NOT NULL,
	`ksrq` text NOT NULL,
	`jsrq` text NOT NULL,
	`sysm` text NOT NULL,
	`clyq` text NOT NULL,
	`cl` integer,
	`sj` integer,
	FOREIGN KEY (`id`) REFERENCES `records`(`id`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`cl`) REFERENCES `cars`(`ggid`) ON UPDATE no action ON DELETE no action,
	FOREIGN KEY (`sj`) REFERENCES `users`(`yhm`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE INDEX `vehicle_bookings_by_end` ON `vehicle_bookings` (`jsrq`);--> statement-breakpoint
ALTER TABLE `submitted_details` ADD `round` integer DEFAULT 1 NOT NULL;--> statement-breakpoint
ALTER TABLE `submitted_details` ADD `keeps_number` integer DEFAULT false NOT NULL;--> statement-breakpoint
ALTER TABLE `submitted_details` ADD `seen` integer DEFAULT false NOT NULL;--> statement-breakpoint
ALTER TABLE `operation_log` ADD `about` text DEFAULT '' NOT NULL;--> statement-breakpoint
ALTER TABLE `sessions` ADD `used` text;--> statement-breakpoint
CREATE INDEX `records_by_state` ON `records` (`kind`,`state`);--> statement-breakpoint
PRAGMA foreign_keys=OFF;--> statement-breakpoint
CREATE TABLE `__new_units` (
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
	FOREIGN KEY (`kqlbid`) REFERENCES `attendance_categories`(`ggid`) ON UPDATE no action ON DELETE no action,
	FOREIGN KEY (`gsjhfzr`) REFERENCES `staff`(`yhm`) ON UPDATE no action ON DELETE set null,
	FOREIGN KEY (`gsjhspr`) REFERENCES `staff`(`yhm`) ON UPDATE no action ON DELETE set null,
	CONSTRAINT "parent_is_older" CHECK(sjid < bmid)
);
--> statement-breakpoint
INSERT INTO `__new_units`("bmid", "bmmc", "bmsx", "bmlx", "sjid", "swsj8", "swsj12", "zwsj12", "xwsj13", "xwsj17", "kqlbid", "gsjhfzr", "gsjhspr") SELECT "bmid", "bmmc", "bmsx", "bmlx", "sjid", "swsj8", "swsj12", "zwsj12", "xwsj13", "xwsj17", "kqlbid", "gsjhfzr", "gsjhspr" FROM `units`;--> statement-breakpoint
DROP TABLE `units`;--> statement-breakpoint
ALTER TABLE `__new_units` RENAME TO `units`;--> statement-breakpoint
PRAGMA foreign_keys=ON;--> statement-breakpoint
CREATE UNIQUE INDEX `units_of_parent` ON `units` (`sjid`,`bmmc`);