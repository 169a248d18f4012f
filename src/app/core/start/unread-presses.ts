const controlOf = (target: Element): Element => target.closest('button, a, label') ?? target;

function ignore(event: Event): void {
  event.preventDefault();
  event.stopPropagation();
}

/**
 * Ignores presses that would reach what nobody has read yet: the second click of a double click, if something else has taken
 * the place of what the first one pressed, and Enter while it is held, unless it adds lines to a text.
 */
export function ignoreUnreadPresses(document: Document): void {
  let pressed: Element | null = null;
  let isReplaced = false;
  // A label passes its click on to its field, so only this event tells where the pointer is.
  const note = (event: MouseEvent) => {
    const control = controlOf(event.target as Element);
    if (event.detail < 2) pressed = control;
    isReplaced = control !== pressed;
    // Pressed beside its fields, a dialog that has just opened would lose the focus.
    if (isReplaced) ignore(event);
  };
  const checkClick = (event: MouseEvent) => {
    if (event.detail > 1 && isReplaced) ignore(event);
  };
  const checkKey = (event: KeyboardEvent) => {
    const { isContentEditable, localName } = event.target as HTMLElement;
    if (event.key === 'Enter' && event.repeat && !isContentEditable && localName !== 'textarea') ignore(event);
  };
  document.addEventListener('mousedown', note, true);
  document.addEventListener('click', checkClick, true);
  document.addEventListener('keydown', checkKey, true);
}
