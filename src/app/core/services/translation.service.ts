import { DOCUMENT, inject, Injectable, signal } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { CatalogueMap, VisitorCatalogueMap } from './catalogue-map';
import { InitializeMomentService } from './initialize-moment.service';

export const referenceCatalogue = 'es-ES';

/** The texts and the date locale of the language in use. */
@Injectable({ providedIn: 'root' })
export class TranslationService {
  private readonly translate = inject(TranslateService);
  private readonly initializeMomentService = inject(InitializeMomentService);
  private readonly document = inject(DOCUMENT);
  /** By the function that fetches the texts. */
  private readonly textsLoaded = new Map<unknown, Promise<void>>();
  private latest = 0;
  private latestCode = referenceCatalogue;
  private needsAllTexts = false;
  hasAllTexts = false;
  /** Whether the latest language could not be loaded, so that the texts are still those of another one. */
  readonly hasFailed = signal(false);
  private settled: Promise<unknown> = Promise.resolve();

  /** Loads the reference catalogue, which is the fallback for keys missing from other catalogues. */
  async loadTranslations(): Promise<void> {
    this.translate.setFallbackLang(referenceCatalogue);
    await this.changeLanguage(referenceCatalogue).catch(() => undefined);
  }

  /**
   * Visitors start with the texts of the pages that open without signing in. Whatever else is opened must wait for this.
   * A failed fetch is retried on the next call.
   */
  async loadAllTexts(): Promise<void> {
    this.needsAllTexts = true;
    // Without its own texts, a language shows the Spanish ones.
    const ownTexts = this.load(this.latestCode).catch(() => undefined);
    await Promise.all([this.load(referenceCatalogue), ownTexts]);
    this.hasAllTexts = true;
  }

  async getTranslation(key: string, params: object = {}): Promise<string> {
    return String(await firstValueFrom(this.translate.get(key, params)));
  }

  /**
   * Switches the texts and the date locale together. If calls overlap, the latest wins, whichever catalogue loads
   * first. A code without a catalogue rejects and changes nothing.
   */
  changeLanguage(code: string): Promise<void> {
    if (!this.hasCatalogue(code)) return Promise.reject(new Error(`There is no catalogue ${code}`));
    const turn = ++this.latest;
    this.latestCode = code;
    const change = Promise.all([this.load(code), this.initializeMomentService.fetchLocale(code)]).then(([, locale]) => {
      if (turn !== this.latest) return;
      if (locale) {
        this.initializeMomentService.useLocale(locale);
        // Screen readers use `lang` for pronunciation. Some catalogue codes are not valid language tags; locales are.
        this.document.documentElement.lang = locale;
      }
      this.translate.use(code);
    });
    this.settled = change.then(
      () => turn === this.latest && this.hasFailed.set(false),
      () => turn === this.latest && this.hasFailed.set(true),
    );
    return change;
  }

  /** Codes are case-sensitive: "en-us" exists, "en-US" does not. */
  hasCatalogue(code: string): boolean {
    return Object.hasOwn(CatalogueMap, code);
  }

  /** Resolves when the latest language change has finished. */
  async whenSettled(): Promise<void> {
    await this.settled;
  }

  /** Fetches each catalogue once. A failed fetch is retried on the next call. */
  private load(code: string): Promise<void> {
    const fetchTexts = (this.needsAllTexts ? CatalogueMap : VisitorCatalogueMap)[code];
    const present = this.textsLoaded.get(fetchTexts);
    if (present) return present;
    const loading = fetchTexts().then(({ local }) => {
      this.translate.setTranslation(local.lang, local.data as never, true);
    });
    loading.catch(() => this.textsLoaded.delete(fetchTexts));
    this.textsLoaded.set(fetchTexts, loading);
    return loading;
  }
}
