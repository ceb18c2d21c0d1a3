-- These two tables are nothing but their keys and a value: without a rowid they are stored once, in that order.
DROP TABLE `readers`;--> statement-breakpoint
CREATE TABLE `readers` (
	`record` integer NOT NULL,
	`yhm` integer NOT NULL,
	`ckrq` text DEFAULT '' NOT NULL,
	`former` integer DEFAULT false NOT NULL,
	PRIMARY KEY(`record`, `yhm`),
	FOREIGN KEY (`record`) REFERENCES `records`(`id`) ON UPDATE no action ON DELETE cascade
) WITHOUT ROWID;
--> statement-breakpoint
DROP TABLE `unread`;--> statement-breakpoint
CREATE TABLE `unread` (
	`yhm` integer NOT NULL,
	`lx` text NOT NULL,
	`number` integer NOT NULL,
	PRIMARY KEY(`yhm`, `lx`),
	FOREIGN KEY (`yhm`) REFERENCES `users`(`yhm`) ON UPDATE no action ON DELETE cascade
) WITHOUT ROWID;
