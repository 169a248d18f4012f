import type { ListButton, PressButton, TableButton, TableConfigPrototype } from '../table-settings';

export type ButtonSettings = Pick<TableConfigPrototype, 'buttonsDesktop' | 'buttonsMobile'>;

const isShown = ({ condition }: { condition?: () => boolean }) => !condition || condition();
const isIcon = ({ type }: TableButton) => ['filter', 'configuration', 'custom-icon'].includes(type);

export const entriesOf = ({ options }: ListButton) => options.filter(isShown);

const isOffered = (button: TableButton) => isShown(button) && (button.type !== 'list' || entriesOf(button).length > 0);

/** On a desktop the icon buttons come first. */
export function desktopButtons({ buttonsDesktop = [] }: ButtonSettings): TableButton[] {
  const shown = buttonsDesktop.filter(isOffered);
  return [...shown.filter(isIcon), ...shown.filter((button) => !isIcon(button))];
}

export function mobileButtons({ buttonsDesktop = [], buttonsMobile = buttonsDesktop }: ButtonSettings): TableButton[] {
  return buttonsMobile.filter(isOffered);
}

/** The button that creates a row, if the toolbar shows one. */
export function addButton(settings: ButtonSettings): PressButton | undefined {
  return desktopButtons(settings).find(
    (button): button is PressButton => button.type === 'primary' && !!button.icon?.includes('plus'),
  );
}

export function withoutAddButton<Settings extends ButtonSettings>(settings: Settings): Settings {
  const key = addButton(settings)?.broadcastKey;
  const others = (buttons?: TableButton[]) =>
    buttons?.filter((button) => button.type !== 'primary' || button.broadcastKey !== key);
  const { buttonsDesktop, buttonsMobile = buttonsDesktop } = settings;
  return key ? { ...settings, buttonsDesktop: others(buttonsDesktop), buttonsMobile: others(buttonsMobile) } : settings;
}

/**
 * A narrow toolbar has no room for labels. Only "+" and the paper plane of sending are clear without one, so every other
 * labelled button moves into a single overflow menu, together with the entries of the screen's own plain menus.
 */
export function withOverflowMenu(buttons: TableButton[]): TableButton[] {
  const kept: TableButton[] = [];
  const options: ListButton['options'] = [];
  for (const button of buttons) {
    if (button.type === 'list' && (!button.icon || button.icon.includes('ellipsis'))) {
      options.push(...entriesOf(button));
    } else if (needsLabel(button)) options.push(button);
    else kept.push(button);
  }
  return options.length ? [...kept, { type: 'list', options }] : kept;
}

function needsLabel(button: TableButton): button is PressButton {
  if (!button.text) return false;
  return button.type === 'custom' || (button.type === 'primary' && !/plus|paper-plane/.test(button.icon ?? ''));
}
