/*
 * Has drizzle-kit generate SQLite migrations from the server's schema files, with snake_case
 * names.
 */
import { defineConfig } from 'drizzle-kit'

export default defineConfig({
  dialect: 'sqlite',
  schema: './server/**/*schema.ts',
  out: './server/migrations',
  casing: 'snake_case',
})
