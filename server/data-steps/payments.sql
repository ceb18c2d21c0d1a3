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
