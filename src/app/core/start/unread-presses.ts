/** How far apart the presses of a double click may be, in milliseconds and in pixels. Fingers miss, and browsers correct them. */
const [longestPause, longestWay] = [500, 25];

const controlOf = (target: Element): Element => target.closest('button, a, label') ?? target;
/** A step of a dialog that needs a phone's whole screen appears in the one of the step before. */
const layers = '.cdk-overlay-backdrop, .cdk-overlay-pane, .fills-phone';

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
  /** The dialogs, menus and lists that were open at the first press. */
  let layersBefore = new Set<Element>();
  let last: MouseEvent | null = null;
  let isTouch = false;
  let isReplaced = false;
  /**
   * A touch screen counts each press as the first one (`detail`), and so do some browsers once a dialog has opened there, whose
   * backdrop would close it again.
   */
  const isSecond = (event: MouseEvent, control: Element) => {
    const layer = control.closest(layers);
    const hasOpened = !!layer && !layersBefore.has(layer) && (isTouch || layer === control);
    if (!last || !hasOpened) return false;
    const way = Math.hypot(event.clientX - last.clientX, event.clientY - last.clientY);
    return event.timeStamp - last.timeStamp < longestPause && way < longestWay;
  };
  // A label passes its click on to its field, so only this event tells where the pointer is.
  const note = (event: MouseEvent) => {
    const control = controlOf(event.target as Element);
    if (event.detail < 2 && !isSecond(event, control)) {
      pressed = control;
      layersBefore = new Set(document.querySelectorAll(layers));
    }
    last = event;
    isReplaced = control !== pressed;
    // Pressed beside its fields, a dialog that has just opened would lose the focus.
    if (isReplaced) ignore(event);
  };
  const checkClick = (event: MouseEvent) => {
    // A key presses, too, and that click counts none.
    if (event.detail && isReplaced) ignore(event);
  };
  const checkKey = (event: KeyboardEvent) => {
    const { isContentEditable, localName } = event.target as HTMLElement;
    if (event.key === 'Enter' && event.repeat && !isContentEditable && localName !== 'textarea') ignore(event);
  };
  document.addEventListener('pointerdown', ({ pointerType }) => (isTouch = pointerType === 'touch'), true);
  document.addEventListener('mousedown', note, true);
  document.addEventListener('click', checkClick, true);
  document.addEventListener('keydown', checkKey, true);
}
