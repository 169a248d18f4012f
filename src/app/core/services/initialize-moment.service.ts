import { Injectable, signal } from '@angular/core';
import dayjs from 'dayjs/esm';
import customParseFormat from 'dayjs/esm/plugin/customParseFormat';
import isoWeek from 'dayjs/esm/plugin/isoWeek';
import localizedFormat from 'dayjs/esm/plugin/localizedFormat';
import utc from 'dayjs/esm/plugin/utc';
import { DateLocaleMap } from './catalogue-map';

for (const plugin of [customParseFormat, isoWeek, localizedFormat, utc]) dayjs.extend(plugin);

/**
 * The date library and its locales. The locale in use belongs to this instance: visitors of the rendering server share
 * the library, so its own, global locale is never set.
 */
@Injectable({ providedIn: 'root' })
export class InitializeMomentService {
  private readonly localeInUse = signal('es');
  readonly locale = this.localeInUse.asReadonly();

  /** Loads the date locale of a catalogue code and takes it; without one the former stays. */
  async loadLocale(code: string): Promise<void> {
    const name = await this.fetchLocale(code);
    if (name) this.localeInUse.set(name);
  }

  async fetchLocale(code: string): Promise<string | null> {
    return (await DateLocaleMap[code]?.())?.default.name ?? null;
  }

  useLocale(name: string): void {
    this.localeInUse.set(name);
  }

  getMoment(): typeof dayjs {
    return dayjs;
  }

  /** A date that writes itself in the language in use. */
  date(value?: dayjs.ConfigType): dayjs.Dayjs {
    return dayjs(value).locale(this.localeInUse());
  }
}
