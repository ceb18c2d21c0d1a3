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
CREATE INDEX `open_turns` ON `turns` (`yhm`,`lx`) WHERE "turns"."outcome" is null;--> statement-breakpoint
CREATE INDEX `turns_of_person` ON `turns` (`yhm`,`lx`,`outcome`);--> statement-breakpoint
CREATE INDEX `turns_of_request` ON `turns` (`lx`,`request`,`level`);--> statement-breakpoint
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