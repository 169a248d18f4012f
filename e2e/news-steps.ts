import type { Locator } from '@playwright/test';

/**
 * Chooses from a post's menu, in Spanish or Catalan. A test scrolls what it presses near the window's edge, and the
 * menu follows the page a frame late, so the post comes to the middle first.
 */
export async function runPostAction(post: Locator, action: string): Promise<void> {
  const options = post.getByRole('button', { name: /^Opcione?s$/ });
  await options.evaluate((button) => button.scrollIntoView({ block: 'center' }));
  await options.click();
  await post.getByRole('button', { name: action, exact: true }).click();
}
