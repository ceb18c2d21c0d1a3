-- Who made an earlier account, and was told its first password, stands in the log.
INSERT OR IGNORE INTO `account_makers` (yhm, maker)
SELECT made.yhm, maker.yhm FROM `operation_log` l
JOIN `staff` made ON made.yhm = cast(l.fields ->> 'yhm' AS integer) JOIN `staff` maker ON maker.yhm = l.yhm
WHERE l.cz = '新增员工';
