import type { PostDuties } from '../../wire/admin/organisation'
import { withLineBreaks } from './line-breaks'

/** One block for each post, headed by its unit and name; a post without duties is its heading alone. */
export function dutiesText(posts: PostDuties[]): string {
  return posts
    .map(({ bmmc, gwmc, gwzz }) =>
      [`${bmmc}-${gwmc}岗位职责：`, gwzz && withLineBreaks(gwzz)].filter(Boolean).join('\r\n'),
    )
    .join('\r\n\r\n')
}
