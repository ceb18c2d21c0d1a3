CREATE TABLE `pictures` (
	`fj` text PRIMARY KEY NOT NULL,
	`mlstr` text NOT NULL,
	`sub_folder` text NOT NULL,
	`yhm` integer NOT NULL,
	`rqsj` text NOT NULL
);
