import { inject } from '@angular/core';
import type { ResolveFn } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { environment } from '@environments/environment';
import { TranslationService } from '@core/services/translation.service';
import { escapeHtml } from '@shared/text/escape-html';
import { withColon } from '@shared/text/label.pipe';
import type { SiteOwner } from './site-owner';

export type LegalPage = 'legal_notice' | 'privacy' | 'cookies';

/** The fixed legal texts in one language. */
export interface LegalTexts {
  /** The language's tag, for screen readers. */
  lang: string;
  /** The labels of the owner's data, in the order of `ownerFields`. */
  owner: string[];
  cookieColumns: string[];
  cookies: string[][];
  browsers: string[];
  /** The HTML may hold the names that `legalHtml` fills, in double braces. */
  pages: Record<LegalPage, { heading: string; html: string }>;
}

const catalan = () => import('./texts/ca-ES');
const english = () => import('./texts/en-GB');
const spanish = () => import('./texts/es-ES');
/** The texts by catalogue code. */
const loaders: Record<string, (() => Promise<{ texts: LegalTexts }>) | undefined> = {
  'ca-ES': catalan,
  'de-DE': () => import('./texts/de-DE'),
  'el-GR': () => import('./texts/el-GR'),
  'en-GB': english,
  'en-us': english,
  'es-ES': spanish,
  'eu-ES': () => import('./texts/eu-ES'),
  'fi-FI': () => import('./texts/fi-FI'),
  'fr-FR': () => import('./texts/fr-FR'),
  'gl-ES': () => import('./texts/gl-ES'),
  'it-IT': () => import('./texts/it-IT'),
  'nn-NO': () => import('./texts/nn-NO'),
  'pt-PT': () => import('./texts/pt-PT'),
  'ru-RU': () => import('./texts/ru-RU'),
  'sv-SE': () => import('./texts/sv-SE'),
  'va-ES': catalan,
};

/** Loads the texts of a catalogue's language. */
export const textsIn = async (catalogue: string | null): Promise<LegalTexts> =>
  (await (loaders[catalogue ?? ''] ?? spanish)()).texts;

/** Loads the texts before the page opens, so that it starts with what the server rendered. */
export const legalTexts: ResolveFn<LegalTexts> = async () => {
  const translate = inject(TranslateService);
  await inject(TranslationService).whenSettled();
  return textsIn(translate.getCurrentLang());
};

const ownerFields: (keyof SiteOwner)[] = [
  'clubPropietary',
  'clubName',
  'clubCIF',
  'clubAddress',
  'clubMail',
  'clubExpeditionNumber',
  'clubExpeditionDate',
];

const ownerList = (texts: LegalTexts, owner: SiteOwner) =>
  ownerFields
    .map(
      (field, index) =>
        owner[field] && `<li><b>${withColon(texts.owner[index], texts.lang)}</b> ${escapeHtml(owner[field])}</li>`,
    )
    .join('');

/** On a phone the table loses its head, and each value shows its own label. */
function cookieTable({ cookieColumns: columns, cookies, lang }: LegalTexts): string {
  const head = columns.map((column) => `<th scope="col">${column}</th>`).join('');
  const value = (text: string, index: number) =>
    text ? `<td><span class="cookie-label">${withColon(columns[index + 1], lang)} </span>${text}</td>` : '<td></td>';
  const rows = cookies.map(([name, ...values]) => `<tr><th scope="row">${name}</th>${values.map(value).join('')}</tr>`);
  return `<table class="table cookie-table"><thead><tr>${head}</tr></thead><tbody>${rows.join('')}</tbody></table>`;
}

const helpLink = (address: string) => `<a target="_blank" rel="noopener" href="${address}">${address}</a>`;

function browserTable({ browsers }: LegalTexts): string {
  const { chrome, internetExplorer, firefox, safari, opera } = environment.legalLinks;
  const rows = [chrome, internetExplorer, firefox, safari, opera].map(
    (address, index) => `<tr><th scope="row">${browsers[index]}</th><td>${helpLink(address)}</td></tr>`,
  );
  return `<table class="table"><tbody>${rows.join('')}</tbody></table>`;
}

/** Returns a page's fixed text with the owner's data. `pathOf` completes the address of another page of the site. */
export function legalHtml(
  texts: LegalTexts,
  page: LegalPage,
  owner: SiteOwner,
  pathOf: (address: string) => string,
): string {
  const { zaldek: operator, legalLinks } = environment;
  const facts: Record<string, string> = {
    ...owner,
    ...legalLinks,
    operatorName: operator.name,
    operatorAddress: operator.address,
    operatorEmail: operator.email,
    privacy: pathOf('/static/politica-de-privacidad'),
    cookies: pathOf('/static/politica-de-cookies'),
  };
  const markup: Record<string, () => string> = {
    owner: () => `<ul>${ownerList(texts, owner)}</ul>`,
    cookieTable: () => cookieTable(texts),
    browserTable: () => browserTable(texts),
  };
  return texts.pages[page].html.replace(/{{(\w+)}}/g, (_, name) => markup[name]?.() ?? escapeHtml(facts[name]));
}
