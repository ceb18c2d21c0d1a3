-- The first administrator was not there before he founded the office, and so was not missing.
UPDATE `staff` SET rzsj = coalesce(
  (SELECT strftime('%Y年%m月%d日', rqsj) FROM `operation_log` WHERE cz = '建立集团和管理员' ORDER BY id LIMIT 1), ''
) WHERE yhm = 1 AND rzsj = '';
