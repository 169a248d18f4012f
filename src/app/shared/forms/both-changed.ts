/*
 * Turns clashing field values into readable lines and asks in a dialog whose values count. Each
 * value gets its words from the field's `textOf` or from `inWords`, and both texts of a clash are
 * then shortened together. Throughout, an empty string means an empty value, while undefined means
 * a value that cannot be put into words; mixing them up would call a picture empty.
 */
import { DOCUMENT } from '@angular/core';
import type { Injector } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { DateService } from '@core/services/date.service';
import { dialogOpener } from '../dialogs/dialog-opener';
import { decodeHTML } from '../text/decode-html';
import { labelled } from '../text/label.pipe';
import type { WordedField } from './field-words';
import { removed } from './merge';
import type { Choice, Clash } from './merge';

/**
 * The dialog's script is loaded only when there is something to ask.
 */
const openBothChanged = dialogOpener<readonly string[], Choice>(
  async () => (await import('./both-changed-dialog.component')).BothChangedDialogComponent,
  { size: 'modal-md', question: 'both-changed-question' },
);

const longestText = 80;

/** Names each field with both values, and asks which of them count. Resolves with undefined if the user goes on editing. */
export function askWhoseCount(
  injector: Injector,
  clashes: readonly Clash[],
  wordsOf: (clash: Clash) => Partial<WordedField>,
): Promise<Choice | undefined> {
  const translate = injector.get(TranslateService);
  const lines = clashes.map((clash) => {
    const { label = '', textOf } = wordsOf(clash);
    // "Price (€): 30" reads better as "Price: 30 €".
    const [, name, unit] = /^(.*?)(?: \(([^)]{1,3})\))?$/.exec(label)!;
    const title = clash.entry ? `${name} (${clash.entry})` : name;
    const texts = [clash.theirs, clash.own].map((value) =>
      value === removed
        ? String(translate.instant('module.shared.dialog.both_changed.removed'))
        : (textOf?.(value) ?? inWords(injector, value)),
    );
    // An empty text gets a word of its own and no unit. Undefined passes through as it is.
    const [theirs, own] = shortened(texts).map((text) =>
      text === '' ? translate.instant('module.shared.dialog.both_changed.empty') : text && withUnit(text, unit),
    );
    // If either side has no words, a comparison would say little, so the line names only the
    // field.
    if (theirs === undefined || own === undefined) return title;
    const values = translate.instant('module.shared.dialog.both_changed.values', { theirs, own });
    return labelled(title, values, translate.getCurrentLang());
  });
  return openBothChanged(injector, lines);
}

const withUnit = (text: string, unit: string | undefined) => [text, unit].filter(Boolean).join(' ');

/** Of long texts, the beginning is enough. If two begin alike, they start some words before they differ. */
export function shortened(texts: readonly (string | undefined)[]): (string | undefined)[] {
  const [one = '', other = ''] = texts;
  let alike = 0;
  while (alike < one.length && one[alike] === other[alike]) alike++;
  // Texts that differ within the first 40 characters are shown from their beginning. If they
  // differ at 86, the search for a space goes back from 66; with one right there, both start at
  // 67. Without a space, `lastIndexOf` gives -1 and the start is 0.
  const start = alike < longestText / 2 ? 0 : one.lastIndexOf(' ', alike - longestText / 4) + 1;
  return texts.map((text) => {
    if (!text || text.length <= longestText) return text;
    const end = start + longestText;
    return `${start ? '…' : ''}${text.slice(start, end)}${text.length > end ? '…' : ''}`;
  });
}

/** Returns undefined for what has no words, such as a picture or a place that is known by its ids alone. */
function inWords(injector: Injector, value: unknown): string | undefined {
  if (typeof value === 'boolean')
    return injector.get(TranslateService).instant(value ? 'global.common.yes' : 'global.common.no');
  if (Array.isArray(value)) return joined(value.map((one) => inWords(injector, one)));
  if (value && typeof value === 'object') {
    const { title, name, ...rest } = value as Record<string, unknown>;
    // Ids mean nothing to a reader, so they do not count as words.
    const words = Object.entries(rest).filter(([key]) => !/ids?$/i.test(key));
    if (!words.length && !title && !name) return undefined;
    return inWords(injector, title ?? name ?? words.map(([, word]) => word));
  }
  // Null and undefined become an empty string here, that is, an empty value. Zero stays "0".
  if (typeof value !== 'string') return String(value ?? '');
  if (value.startsWith('data:')) return undefined;
  // Only the beginning is tested, so a date followed by a time is shown as a date too.
  if (/^\d{4}-\d{2}-\d{2}/.test(value)) return injector.get(DateService).getLocalDate(value, 'string', 'L');
  // Tags become spaces, so "<p>a</p><p>b</p>" gives "a b" and not "ab". They go before the
  // entities are decoded, or an escaped "&lt;" in the text could be taken for a tag.
  return decodeHTML(value.replace(/<[^>]*>/g, ' '), injector.get(DOCUMENT))
    .replace(/\s+/g, ' ')
    .trim();
}

/**
 * Parts without words are dropped beside others that have some. If no text is left, one undefined
 * part makes the whole undefined, while an empty list gives an empty string.
 */
const joined = (texts: (string | undefined)[]) =>
  texts.filter(Boolean).join(', ') || (texts.includes(undefined) ? undefined : '');
