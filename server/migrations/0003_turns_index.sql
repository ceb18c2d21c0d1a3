DROP INDEX `open_turns`;--> statement-breakpoint
DROP INDEX `turns_of_person`;--> statement-breakpoint
CREATE INDEX `turns_of_person` ON `turns` (`yhm`,`outcome`,`lx`,`request`);