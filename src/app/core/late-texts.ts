import { inject, Injectable, Injector } from '@angular/core';
import { MissingTranslationHandler } from '@ngx-translate/core';
import type { MissingTranslationHandlerParams } from '@ngx-translate/core';
import { TranslationService } from './services/translation.service';

/** A page that needs a text beyond those for visitors fetches all of them. Templates then show it by themselves. */
@Injectable()
export class LateTexts extends MissingTranslationHandler {
  private readonly injector = inject(Injector);

  handle({ key }: MissingTranslationHandlerParams): string {
    // Many screens also translate plain texts, which stay as they are.
    if (!/^(global|module)\./.test(key)) return key;
    const translationService = this.injector.get(TranslationService);
    if (translationService.hasAllTexts) return key;
    translationService.loadAllTexts().catch(() => undefined);
    return '';
  }
}
