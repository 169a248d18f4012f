import { DOCUMENT, inject, Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { CatalogueMap } from './catalogue-map';
import { InitializeMomentService } from './initialize-moment.service';

export const referenceCatalogue = 'es-ES';

/** The texts and the date locale of the language in use. */
@Injectable({ providedIn: 'root' })
export class TranslationService {
  private readonly translate = inject(TranslateService);
  private readonly initializeMomentService = inject(InitializeMomentService);
  private readonly document = inject(DOCUMENT);
  private readonly languagesLoaded = new Map<string, Promise<void>>();
  private latest = 0;
  private settled: Promise<unknown> = Promise.resolve();

  /** Loads the reference catalogue, which answers every key that another one lacks. */
  async loadTranslations(): Promise<void> {
    this.translate.setFallbackLang(referenceCatalogue);
    await this.changeLanguage(referenceCatalogue).catch(() => undefined);
  }

  async getTranslation(key: string, params: object = {}): Promise<string> {
    return String(await firstValueFrom(this.translate.get(key, params)));
  }

  /**
   * Switches texts and dates together. Of several changes the one asked for last wins, however long each catalogue
   * takes. A code without a catalogue fails and changes nothing.
   */
  changeLanguage(code: string): Promise<void> {
    if (!this.hasCatalogue(code)) return Promise.reject(new Error(`There is no catalogue ${code}`));
    const turn = ++this.latest;
    const change = Promise.all([this.load(code), this.initializeMomentService.fetchLocale(code)]).then(([, locale]) => {
      if (turn !== this.latest) return;
      if (locale) {
        this.initializeMomentService.useLocale(locale);
        // Screen readers pronounce by it. Unlike some catalogue codes, the locale's name is always a language's.
        this.document.documentElement.lang = locale;
      }
      this.translate.use(code);
    });
    this.settled = change.catch(() => undefined);
    return change;
  }

  /** Codes are compared as written: "en-us" is one, "en-US" is none. */
  hasCatalogue(code: string): boolean {
    return Object.hasOwn(CatalogueMap, code);
  }

  /** Resolves when the language asked for last is in use. */
  async whenSettled(): Promise<void> {
    await this.settled;
  }

  /** Each catalogue is fetched once; a failed one is asked for again the next time. */
  private load(code: string): Promise<void> {
    const present = this.languagesLoaded.get(code);
    if (present) return present;
    const loading = CatalogueMap[code]().then(({ local }) => {
      this.translate.setTranslation(local.lang, local.data as never, true);
    });
    loading.catch(() => this.languagesLoaded.delete(code));
    this.languagesLoaded.set(code, loading);
    return loading;
  }
}
