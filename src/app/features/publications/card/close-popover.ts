/** Closes the menu that an entry stands in. */
export function closePopover(entry: Element): void {
  entry.closest<HTMLElement>('[popover]')?.hidePopover();
}
