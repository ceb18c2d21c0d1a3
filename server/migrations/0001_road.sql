-- What leave and overtime have in common moves to `records`, where overtime takes the keys after the last leave.
ALTER TABLE `turns` RENAME TO `old_turns`;
--> statement-breakpoint
DROP INDEX `turns_of_person`;
--> statement-breakpoint
ALTER TABLE `leave_requests` RENAME TO `old_leave`;
--> statement-breakpoint
ALTER TABLE `overtime_requests` RENAME TO `old_overtime`;
--> statement-breakpoint
CREATE TABLE `records` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`kind` text NOT NULL,
	`sqr` integer NOT NULL,
	`riqi` text NOT NULL,
	`state` text NOT NULL,
	`round` integer DEFAULT 0 NOT NULL,
	`thyj` text DEFAULT '' NOT NULL,
	`filed` text NOT NULL,
	`moved` text NOT NULL,
	FOREIGN KEY (`sqr`) REFERENCES `users`(`yhm`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE INDEX `records_of_applicant` ON `records` (`sqr`,`kind`,`state`);
--> statement-breakpoint
CREATE INDEX `records_by_start` ON `records` (`kind`,`riqi`);
--> statement-breakpoint
CREATE INDEX `records_by_last_step` ON `records` (`kind`,`moved`);
--> statement-breakpoint
CREATE TABLE `turns` (
	`id` integer PRIMARY KEY NOT NULL,
	`record` integer NOT NULL,
	`round` integer NOT NULL,
	`station` text NOT NULL,
	`lx` text NOT NULL,
	`yhm` integer NOT NULL,
	`outcome` text,
	`since` text NOT NULL,
	`shown` text,
	`done` text,
	FOREIGN KEY (`record`) REFERENCES `records`(`id`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`yhm`) REFERENCES `users`(`yhm`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE INDEX `turns_of_person` ON `turns` (`yhm`,`outcome`,`lx`,`station`,`record`,`round`);
--> statement-breakpoint
CREATE INDEX `turns_of_record` ON `turns` (`record`,`station`);
--> statement-breakpoint
CREATE TABLE `record_pictures` (
	`id` integer PRIMARY KEY NOT NULL,
	`record` integer NOT NULL,
	`mlstr` text NOT NULL,
	`fj` text NOT NULL,
	FOREIGN KEY (`record`) REFERENCES `records`(`id`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`fj`) REFERENCES `pictures`(`fj`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE UNIQUE INDEX `pictures_of_record` ON `record_pictures` (`record`,`mlstr`,`fj`);
--> statement-breakpoint
CREATE INDEX `records_of_picture` ON `record_pictures` (`fj`);
--> statement-breakpoint
CREATE TABLE `leave_requests` (
	`id` integer PRIMARY KEY NOT NULL,
	`ksrq` text NOT NULL,
	`jsrq` text NOT NULL,
	`qjlx` text NOT NULL,
	`qjts` text NOT NULL,
	`qjxs` text NOT NULL,
	`qjsm` text NOT NULL,
	FOREIGN KEY (`id`) REFERENCES `records`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE TABLE `overtime_requests` (
	`id` integer PRIMARY KEY NOT NULL,
	`ksrq` text NOT NULL,
	`jsrq` text NOT NULL,
	`jbxs` text NOT NULL,
	`jbsm` text NOT NULL,
	`jbyhmstr` text NOT NULL,
	`jbrxmstr` text NOT NULL,
	FOREIGN KEY (`id`) REFERENCES `records`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
INSERT INTO turns (id, record, round, station, lx, yhm, outcome, since, shown, done)
SELECT id, request + iif(lx LIKE 'jb%', (SELECT coalesce(max(id), 0) FROM old_leave), 0), 0,
	CASE lx
		WHEN 'qjsp' THEN 'approval'
		WHEN 'jbsp' THEN iif(level = 1, 'department', 'leader')
		WHEN 'qjxx' THEN (SELECT state FROM old_leave WHERE old_leave.id = request)
		ELSE (SELECT state FROM old_overtime WHERE old_overtime.id = request)
	END,
	lx, yhm, outcome, since, done, done
FROM old_turns;
--> statement-breakpoint
INSERT INTO records (id, kind, sqr, riqi, state, thyj, filed, moved)
SELECT old.id, kind, sqr, riqi, (SELECT station FROM turns WHERE record = old.id ORDER BY turns.id DESC), thyj,
	(SELECT min(since) FROM turns WHERE record = old.id), (SELECT max(since) FROM turns WHERE record = old.id)
FROM (
	SELECT id, 'leave' AS kind, sqr, riqi, thyj FROM old_leave
	UNION ALL SELECT id + (SELECT coalesce(max(id), 0) FROM old_leave), 'overtime', sqr, riqi, thyj FROM old_overtime
) AS old;
--> statement-breakpoint
INSERT INTO leave_requests SELECT id, ksrq, jsrq, qjlx, qjts, qjxs, qjsm FROM old_leave;
--> statement-breakpoint
INSERT INTO overtime_requests
SELECT id + (SELECT coalesce(max(id), 0) FROM old_leave), ksrq, jsrq, jbxs, jbsm, jbyhmstr, jbrxmstr FROM old_overtime;
--> statement-breakpoint
INSERT INTO record_pictures (record, mlstr, fj)
SELECT id, 'qjfj', bjfj FROM old_leave WHERE bjfj <> ''
UNION ALL SELECT id + (SELECT coalesce(max(id), 0) FROM old_leave), 'jbfj', zpfj FROM old_overtime WHERE zpfj <> '';
--> statement-breakpoint
DROP TABLE `old_turns`;
--> statement-breakpoint
DROP TABLE `old_leave`;
--> statement-breakpoint
DROP TABLE `old_overtime`;
