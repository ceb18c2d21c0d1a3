CREATE TABLE `account_makers` (
	`yhm` integer PRIMARY KEY NOT NULL,
	`maker` integer NOT NULL,
	FOREIGN KEY (`yhm`) REFERENCES `staff`(`yhm`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`maker`) REFERENCES `staff`(`yhm`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE TABLE `times_away` (
	`yhm` integer NOT NULL,
	`lgrq` text NOT NULL,
	`back` text NOT NULL,
	FOREIGN KEY (`yhm`) REFERENCES `staff`(`yhm`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE INDEX `times_away_of_staff` ON `times_away` (`yhm`);--> statement-breakpoint
CREATE TABLE `investors` (
	`ggid` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`cpid` integer NOT NULL,
	`tzzmc` text DEFAULT '' NOT NULL,
	`tzje` text DEFAULT '' NOT NULL,
	`zjdzrq` text DEFAULT '' NOT NULL,
	`tzzsfzh` text DEFAULT '' NOT NULL,
	`tzzlxdh` text DEFAULT '' NOT NULL,
	`tzzzh` text DEFAULT '' NOT NULL,
	`tzzkhyh` text DEFAULT '' NOT NULL,
	`tzzzhao` text DEFAULT '' NOT NULL,
	FOREIGN KEY (`cpid`) REFERENCES `products`(`cpid`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE INDEX `investors_of_product` ON `investors` (`cpid`,`tzzmc`);--> statement-breakpoint
CREATE TABLE `product_runs` (
	`id` integer PRIMARY KEY NOT NULL,
	`cpid` integer NOT NULL,
	`jbxx_cpmc` text DEFAULT '' NOT NULL,
	`jbxx_cpbabm` text DEFAULT '' NOT NULL,
	`jbxx_gdcpmc` text DEFAULT '' NOT NULL,
	`jbxx_tzjl` text DEFAULT '' NOT NULL,
	`jbxx_yzfs` text DEFAULT '' NOT NULL,
	`jbxx_fbq` text DEFAULT '' NOT NULL,
	`jbxx_kfr` text DEFAULT '' NOT NULL,
	`jbxx_cpjg` text DEFAULT '' NOT NULL,
	`jbxx_cpjgbz` text DEFAULT '' NOT NULL,
	`jbxx_cxqx` text DEFAULT '' NOT NULL,
	`jbxx_yjzzjl` text DEFAULT '' NOT NULL,
	`jbxx_sfyhfzd` text DEFAULT '' NOT NULL,
	`fyxx_sgfl` text DEFAULT '' NOT NULL,
	`fyxx_shfl` text DEFAULT '' NOT NULL,
	`fyxx_glfl` text DEFAULT '' NOT NULL,
	`fyxx_tgfl` text DEFAULT '' NOT NULL,
	`fyxx_tgfbd` text DEFAULT '' NOT NULL,
	`fyxx_yywbfwfl` text DEFAULT '' NOT NULL,
	`fyxx_yywbfwfbd` text DEFAULT '' NOT NULL,
	`fyxx_qiyy` text DEFAULT '' NOT NULL,
	`fyxx_zjsgjexz` text DEFAULT '' NOT NULL,
	`fyxx_jtzffs_glf` text DEFAULT '' NOT NULL,
	`fyxx_jtzffs_tgf` text DEFAULT '' NOT NULL,
	`fyxx_jtzffs_yywbf` text DEFAULT '' NOT NULL,
	`tzxx_tzfw` text DEFAULT '' NOT NULL,
	`tzxx_tzxz` text DEFAULT '' NOT NULL,
	`tzxx_yjbc` text DEFAULT '' NOT NULL,
	`tzxx_yjx` text DEFAULT '' NOT NULL,
	`tzxx_zsx` text DEFAULT '' NOT NULL,
	`hzfxx_tgrxx` text DEFAULT '' NOT NULL,
	`hzfxx_wbfwxx` text DEFAULT '' NOT NULL,
	`hzfxx_dxjg` text DEFAULT '' NOT NULL,
	`hzfxx_dxfwf` text DEFAULT '' NOT NULL,
	`cpxxbz` text DEFAULT '' NOT NULL,
	`cpht_fxsj` text DEFAULT '' NOT NULL,
	`cpht_zzjl` text DEFAULT '' NOT NULL,
	`cpht_qssj` text DEFAULT '' NOT NULL,
	`cpht_mjzhmc` text DEFAULT '' NOT NULL,
	`cpht_mjzh` text DEFAULT '' NOT NULL,
	`cpht_mjkhyh` text DEFAULT '' NOT NULL,
	`cpht_mjdezfh` text DEFAULT '' NOT NULL,
	`cpht_tgqs` text DEFAULT '' NOT NULL,
	`cpht_tgcpjl` text DEFAULT '' NOT NULL,
	`cpht_tgqslxrfwdh` text DEFAULT '' NOT NULL,
	`cpht_bz` text DEFAULT '' NOT NULL,
	`htfj` text DEFAULT '' NOT NULL,
	`zhqr_cpclrq` text DEFAULT '' NOT NULL,
	`zhqr_zqkhyyb` text DEFAULT '' NOT NULL,
	`zhqr_zqkhzh` text DEFAULT '' NOT NULL,
	`zhqr_qhkhyyb` text DEFAULT '' NOT NULL,
	`zhqr_qhkhzh` text DEFAULT '' NOT NULL,
	`zhqr_glrfwpt` text DEFAULT '' NOT NULL,
	`zhqr_glrzhmm` text DEFAULT '' NOT NULL,
	`zhqr_zjhzry` text DEFAULT '' NOT NULL,
	`zhqr_cpyyry` text DEFAULT '' NOT NULL,
	`zhqr_bz` text DEFAULT '' NOT NULL,
	FOREIGN KEY (`id`) REFERENCES `records`(`id`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`cpid`) REFERENCES `products`(`cpid`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE INDEX `runs_of_product` ON `product_runs` (`cpid`);--> statement-breakpoint
CREATE TABLE `products` (
	`cpid` integer PRIMARY KEY NOT NULL,
	`stages_passed` integer DEFAULT 0 NOT NULL,
	`filed` text NOT NULL,
	`jbxx_cpmc` text DEFAULT '' NOT NULL,
	`jbxx_cpbabm` text DEFAULT '' NOT NULL,
	`jbxx_gdcpmc` text DEFAULT '' NOT NULL,
	`jbxx_tzjl` text DEFAULT '' NOT NULL,
	`jbxx_yzfs` text DEFAULT '' NOT NULL,
	`jbxx_fbq` text DEFAULT '' NOT NULL,
	`jbxx_kfr` text DEFAULT '' NOT NULL,
	`jbxx_cpjg` text DEFAULT '' NOT NULL,
	`jbxx_cpjgbz` text DEFAULT '' NOT NULL,
	`jbxx_cxqx` text DEFAULT '' NOT NULL,
	`jbxx_yjzzjl` text DEFAULT '' NOT NULL,
	`jbxx_sfyhfzd` text DEFAULT '' NOT NULL,
	`fyxx_sgfl` text DEFAULT '' NOT NULL,
	`fyxx_shfl` text DEFAULT '' NOT NULL,
	`fyxx_glfl` text DEFAULT '' NOT NULL,
	`fyxx_tgfl` text DEFAULT '' NOT NULL,
	`fyxx_tgfbd` text DEFAULT '' NOT NULL,
	`fyxx_yywbfwfl` text DEFAULT '' NOT NULL,
	`fyxx_yywbfwfbd` text DEFAULT '' NOT NULL,
	`fyxx_qiyy` text DEFAULT '' NOT NULL,
	`fyxx_zjsgjexz` text DEFAULT '' NOT NULL,
	`fyxx_jtzffs_glf` text DEFAULT '' NOT NULL,
	`fyxx_jtzffs_tgf` text DEFAULT '' NOT NULL,
	`fyxx_jtzffs_yywbf` text DEFAULT '' NOT NULL,
	`tzxx_tzfw` text DEFAULT '' NOT NULL,
	`tzxx_tzxz` text DEFAULT '' NOT NULL,
	`tzxx_yjbc` text DEFAULT '' NOT NULL,
	`tzxx_yjx` text DEFAULT '' NOT NULL,
	`tzxx_zsx` text DEFAULT '' NOT NULL,
	`hzfxx_tgrxx` text DEFAULT '' NOT NULL,
	`hzfxx_wbfwxx` text DEFAULT '' NOT NULL,
	`hzfxx_dxjg` text DEFAULT '' NOT NULL,
	`hzfxx_dxfwf` text DEFAULT '' NOT NULL,
	`cpxxbz` text DEFAULT '' NOT NULL,
	`cpht_fxsj` text DEFAULT '' NOT NULL,
	`cpht_zzjl` text DEFAULT '' NOT NULL,
	`cpht_qssj` text DEFAULT '' NOT NULL,
	`cpht_mjzhmc` text DEFAULT '' NOT NULL,
	`cpht_mjzh` text DEFAULT '' NOT NULL,
	`cpht_mjkhyh` text DEFAULT '' NOT NULL,
	`cpht_mjdezfh` text DEFAULT '' NOT NULL,
	`cpht_tgqs` text DEFAULT '' NOT NULL,
	`cpht_tgcpjl` text DEFAULT '' NOT NULL,
	`cpht_tgqslxrfwdh` text DEFAULT '' NOT NULL,
	`cpht_bz` text DEFAULT '' NOT NULL,
	`htfj` text DEFAULT '' NOT NULL,
	`zhqr_cpclrq` text DEFAULT '' NOT NULL,
	`zhqr_zqkhyyb` text DEFAULT '' NOT NULL,
	`zhqr_zqkhzh` text DEFAULT '' NOT NULL,
	`zhqr_qhkhyyb` text DEFAULT '' NOT NULL,
	`zhqr_qhkhzh` text DEFAULT '' NOT NULL,
	`zhqr_glrfwpt` text DEFAULT '' NOT NULL,
	`zhqr_glrzhmm` text DEFAULT '' NOT NULL,
	`zhqr_zjhzry` text DEFAULT '' NOT NULL,
	`zhqr_cpyyry` text DEFAULT '' NOT NULL,
	`zhqr_bz` text DEFAULT '' NOT NULL
);
--> statement-breakpoint
CREATE TABLE `access_requests` (
	`id` integer PRIMARY KEY NOT NULL,
	`cpid` integer NOT NULL,
	`ksrq` text NOT NULL,
	`jsrq` text NOT NULL,
	`nr` text NOT NULL,
	FOREIGN KEY (`id`) REFERENCES `records`(`id`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`cpid`) REFERENCES `products`(`cpid`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE TABLE `viewing_rights` (
	`yhm` integer NOT NULL,
	`lmid` integer NOT NULL,
	PRIMARY KEY(`yhm`, `lmid`),
	FOREIGN KEY (`yhm`) REFERENCES `users`(`yhm`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`lmid`) REFERENCES `products`(`cpid`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE INDEX `viewing_rights_of_object` ON `viewing_rights` (`lmid`);--> statement-breakpoint
CREATE TABLE `archive_file_grants` (
	`yhm` integer NOT NULL,
	`lmid` integer NOT NULL,
	PRIMARY KEY(`yhm`, `lmid`),
	FOREIGN KEY (`yhm`) REFERENCES `users`(`yhm`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`lmid`) REFERENCES `archive_files`(`wjid`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE INDEX `archive_file_grants_of_object` ON `archive_file_grants` (`lmid`);--> statement-breakpoint
CREATE TABLE `archive_files` (
	`wjid` integer PRIMARY KEY NOT NULL,
	`ssggid` integer NOT NULL,
	`wjmc` text NOT NULL,
	`wj` text NOT NULL,
	`sx` integer DEFAULT 0 NOT NULL,
	FOREIGN KEY (`ssggid`) REFERENCES `archive_folders`(`ggid`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE UNIQUE INDEX `archive_files_wj_unique` ON `archive_files` (`wj`);--> statement-breakpoint
CREATE UNIQUE INDEX `archive_files_of_folder` ON `archive_files` (`ssggid`,`wjmc`);--> statement-breakpoint
CREATE TABLE `archive_folder_grants` (
	`yhm` integer NOT NULL,
	`lmid` integer NOT NULL,
	PRIMARY KEY(`yhm`, `lmid`),
	FOREIGN KEY (`yhm`) REFERENCES `users`(`yhm`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`lmid`) REFERENCES `archive_folders`(`ggid`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE INDEX `archive_folder_grants_of_object` ON `archive_folder_grants` (`lmid`);--> statement-breakpoint
CREATE TABLE `archive_folders` (
	`ggid` integer PRIMARY KEY NOT NULL,
	`mc` text NOT NULL,
	`sx` integer DEFAULT 0 NOT NULL,
	`ssggid` integer NOT NULL,
	FOREIGN KEY (`ssggid`) REFERENCES `product_folders`(`ggid`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE UNIQUE INDEX `archive_folders_of_product` ON `archive_folders` (`ssggid`,`mc`);--> statement-breakpoint
CREATE TABLE `archive_openings` (
	`id` integer PRIMARY KEY NOT NULL,
	`wjid` integer NOT NULL,
	`yhm` integer,
	`xm` text NOT NULL,
	`riqi` text NOT NULL,
	FOREIGN KEY (`wjid`) REFERENCES `archive_files`(`wjid`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`yhm`) REFERENCES `users`(`yhm`) ON UPDATE no action ON DELETE set null
);
--> statement-breakpoint
CREATE INDEX `archive_openings_of_file` ON `archive_openings` (`wjid`);--> statement-breakpoint
CREATE TABLE `hr_files` (
	`wjid` integer PRIMARY KEY NOT NULL,
	`ssggid` integer NOT NULL,
	`wjmc` text NOT NULL,
	`wj` text NOT NULL,
	`sx` integer DEFAULT 0 NOT NULL,
	FOREIGN KEY (`ssggid`) REFERENCES `hr_folders`(`ggid`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE UNIQUE INDEX `hr_files_wj_unique` ON `hr_files` (`wj`);--> statement-breakpoint
CREATE UNIQUE INDEX `hr_files_of_folder` ON `hr_files` (`ssggid`,`wjmc`);--> statement-breakpoint
CREATE TABLE `hr_folder_grants` (
	`yhm` integer NOT NULL,
	`lmid` integer NOT NULL,
	PRIMARY KEY(`yhm`, `lmid`),
	FOREIGN KEY (`yhm`) REFERENCES `users`(`yhm`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`lmid`) REFERENCES `hr_folders`(`ggid`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE INDEX `hr_folder_grants_of_object` ON `hr_folder_grants` (`lmid`);--> statement-breakpoint
CREATE TABLE `hr_folders` (
	`ggid` integer PRIMARY KEY NOT NULL,
	`mc` text NOT NULL,
	`sx` integer DEFAULT 0 NOT NULL
);
--> statement-breakpoint
CREATE UNIQUE INDEX `hr_folders_mc_unique` ON `hr_folders` (`mc`);--> statement-breakpoint
CREATE TABLE `hr_openings` (
	`id` integer PRIMARY KEY NOT NULL,
	`wjid` integer NOT NULL,
	`yhm` integer,
	`xm` text NOT NULL,
	`riqi` text NOT NULL,
	FOREIGN KEY (`wjid`) REFERENCES `hr_files`(`wjid`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`yhm`) REFERENCES `users`(`yhm`) ON UPDATE no action ON DELETE set null
);
--> statement-breakpoint
CREATE INDEX `hr_openings_of_file` ON `hr_openings` (`wjid`);--> statement-breakpoint
CREATE TABLE `product_folder_grants` (
	`yhm` integer NOT NULL,
	`lmid` integer NOT NULL,
	PRIMARY KEY(`yhm`, `lmid`),
	FOREIGN KEY (`yhm`) REFERENCES `users`(`yhm`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`lmid`) REFERENCES `product_folders`(`ggid`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE INDEX `product_folder_grants_of_object` ON `product_folder_grants` (`lmid`);--> statement-breakpoint
CREATE TABLE `product_folders` (
	`ggid` integer PRIMARY KEY NOT NULL,
	`sx` integer NOT NULL,
	FOREIGN KEY (`ggid`) REFERENCES `products`(`cpid`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE TABLE `audience_levels` (
	`record` integer NOT NULL,
	`jblb` integer NOT NULL,
	PRIMARY KEY(`record`, `jblb`),
	FOREIGN KEY (`record`) REFERENCES `records`(`id`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`jblb`) REFERENCES `customer_categories`(`ggid`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE TABLE `audience_people` (
	`record` integer NOT NULL,
	`yhm` integer NOT NULL,
	`bmid` integer NOT NULL,
	PRIMARY KEY(`record`, `yhm`, `bmid`),
	FOREIGN KEY (`record`) REFERENCES `records`(`id`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`yhm`) REFERENCES `users`(`yhm`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE TABLE `audience_units` (
	`record` integer NOT NULL,
	`bmid` integer NOT NULL,
	PRIMARY KEY(`record`, `bmid`),
	FOREIGN KEY (`record`) REFERENCES `records`(`id`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`bmid`) REFERENCES `units`(`bmid`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE TABLE `document_categories` (
	`ggid` integer PRIMARY KEY NOT NULL,
	`mc` text NOT NULL,
	`sx` integer DEFAULT 0 NOT NULL
);
--> statement-breakpoint
CREATE UNIQUE INDEX `document_categories_mc_unique` ON `document_categories` (`mc`);--> statement-breakpoint
CREATE TABLE `documents` (
	`id` integer PRIMARY KEY NOT NULL,
	`hdzt` text NOT NULL,
	`lbid` integer NOT NULL,
	FOREIGN KEY (`id`) REFERENCES `records`(`id`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`lbid`) REFERENCES `document_categories`(`ggid`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE INDEX `documents_of_category` ON `documents` (`lbid`);--> statement-breakpoint
CREATE TABLE `notices` (
	`id` integer PRIMARY KEY NOT NULL,
	`lx` text NOT NULL,
	`nrlx` text NOT NULL,
	`hdzt` text NOT NULL,
	`hdnr` text NOT NULL,
	FOREIGN KEY (`id`) REFERENCES `records`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE TABLE `readers` (
	`record` integer NOT NULL,
	`yhm` integer NOT NULL,
	`ckrq` text DEFAULT '' NOT NULL,
	`former` integer DEFAULT false NOT NULL,
	PRIMARY KEY(`record`, `yhm`),
	FOREIGN KEY (`record`) REFERENCES `records`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE TABLE `saved_recipients` (
	`author` integer NOT NULL,
	`lx` text NOT NULL,
	`yhm` integer NOT NULL,
	`bmid` integer NOT NULL,
	PRIMARY KEY(`author`, `lx`, `yhm`, `bmid`),
	FOREIGN KEY (`author`) REFERENCES `users`(`yhm`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`yhm`) REFERENCES `users`(`yhm`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE TABLE `unread` (
	`yhm` integer NOT NULL,
	`lx` text NOT NULL,
	`number` integer NOT NULL,
	PRIMARY KEY(`yhm`, `lx`),
	FOREIGN KEY (`yhm`) REFERENCES `users`(`yhm`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE TABLE `kept_replies` (
	`yhm` integer NOT NULL,
	`key` text NOT NULL,
	`reply` text NOT NULL,
	`day` text NOT NULL,
	PRIMARY KEY(`yhm`, `key`)
);
--> statement-breakpoint
CREATE TABLE `plans` (
	`id` integer PRIMARY KEY NOT NULL,
	`word` text NOT NULL,
	`riqi` text NOT NULL,
	`zc` text NOT NULL,
	`yhm` integer NOT NULL,
	`bmid` integer NOT NULL,
	`nrlx` text NOT NULL,
	`tjrq` text NOT NULL,
	`zjlx` text DEFAULT '' NOT NULL,
	`zjrq` text DEFAULT '' NOT NULL,
	`pjnr` text DEFAULT '' NOT NULL,
	`nr` text NOT NULL,
	`zjnr` text DEFAULT '' NOT NULL,
	FOREIGN KEY (`id`) REFERENCES `records`(`id`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`yhm`) REFERENCES `users`(`yhm`) ON UPDATE no action ON DELETE no action,
	FOREIGN KEY (`bmid`) REFERENCES `units`(`bmid`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE UNIQUE INDEX `plans_of_period` ON `plans` (`word`,`riqi`,`zc`,`yhm`,`bmid`);--> statement-breakpoint
CREATE INDEX `plans_of_unit` ON `plans` (`bmid`);--> statement-breakpoint
CREATE TABLE `settlement_reminders` (
	`cpid` integer NOT NULL,
	`day` text NOT NULL,
	`ahead` integer NOT NULL,
	PRIMARY KEY(`cpid`, `day`, `ahead`),
	FOREIGN KEY (`cpid`) REFERENCES `products`(`cpid`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE INDEX `claims_by_payment` ON `claims` (`fkrq`);--> statement-breakpoint
CREATE INDEX `records_by_filing` ON `records` (`sqr`,`kind`,`filed`);--> statement-breakpoint
-- The first administrator was not there before he founded the office, and so was not missing.
UPDATE `staff` SET rzsj = coalesce(
  (SELECT strftime('%Y年%m月%d日', rqsj) FROM `operation_log` WHERE cz = '建立集团和管理员' ORDER BY id LIMIT 1), ''
) WHERE yhm = 1 AND rzsj = '';
--> statement-breakpoint
-- Who made an earlier account, and was told its first password, stands in the log.
INSERT OR IGNORE INTO `account_makers` (yhm, maker)
SELECT made.yhm, maker.yhm FROM `operation_log` l
JOIN `staff` made ON made.yhm = cast(l.fields ->> 'yhm' AS integer) JOIN `staff` maker ON maker.yhm = l.yhm
WHERE l.cz = '新增员工';
--> statement-breakpoint
-- An unpaid cost record whose account may have changed since the head passed it goes back to him.
CREATE TEMP TABLE `recalled` AS
SELECT r.id, r.round, b.fzr FROM `records` r JOIN `cost_records` c ON c.id = r.id JOIN `cost_branches` b ON b.ggid = c.fgsid
WHERE r.state IN ('paymentApproval', 'payment') AND r.sqr != b.fzr AND (
  (c.zh, c.khh, c.skrxm) != (b.zh, b.khh, b.skrxm) OR EXISTS (
    SELECT 1 FROM `operation_log` l
    WHERE l.rqsj >= (SELECT max(done) FROM `turns` WHERE record = r.id AND station = 'approval')
      AND l.cz = '修改成本分公司' AND l.fields ->> 'ggid' = cast(b.ggid AS text)
  )
);--> statement-breakpoint
UPDATE `turns` SET outcome = 'recalled', done = datetime('now', 'localtime')
WHERE record IN (SELECT id FROM `recalled`) AND outcome IS NULL;--> statement-breakpoint
INSERT INTO `turns` (record, round, station, lx, yhm, since)
SELECT id, round, 'approval', 'fgscbxx', fzr, datetime('now', 'localtime') FROM `recalled`;--> statement-breakpoint
UPDATE `records` SET state = 'approval', moved = datetime('now', 'localtime'),
  thyj = '审批后公司设置有改动，请核对收款账户，并向付款人核实是否已付款，再重新审批'
WHERE id IN (SELECT id FROM `recalled`);--> statement-breakpoint
DROP TABLE `recalled`;--> statement-breakpoint
-- The others keep the account for which he passed them.
UPDATE `cost_records` SET (zh, khh, skrxm) = (SELECT zh, khh, skrxm FROM `cost_branches` WHERE ggid = fgsid)
WHERE zh IS NULL AND id IN (SELECT id FROM `records` WHERE kind = 'cost' AND state = 'paymentApproval');--> statement-breakpoint
-- A claim whose payment is dated in the future counts on the day on which the cashier recorded it.
UPDATE `claims` SET fkrq = (SELECT substr(max(done), 1, 10) FROM `turns` WHERE record = claims.id AND station = 'cashier')
WHERE fkrq > date('now', 'localtime');
--> statement-breakpoint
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
