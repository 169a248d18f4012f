import { Injectable, signal } from '@angular/core';
import dayjs from 'dayjs/esm';
import customParseFormat from 'dayjs/esm/plugin/customParseFormat';
import isoWeek from 'dayjs/esm/plugin/isoWeek';
import localizedFormat from 'dayjs/esm/plugin/localizedFormat';
import utc from 'dayjs/esm/plugin/utc';
import { DateLocaleMap } from './catalogue-map';

for (const plugin of [customParseFormat, isoWeek, localizedFormat, utc]) dayjs.extend(plugin);

/** Creates a date. A `format` is read in the locale in use; with `strict`, the text must match it exactly. */
type DateFactory = (value?: dayjs.ConfigType, format?: string, strict?: boolean) => dayjs.Dayjs;
type LibraryFactory = (value?: dayjs.ConfigType, format?: string, locale?: string, strict?: boolean) => dayjs.Dayjs;
export type Moment = DateFactory & { utc: DateFactory };

/**
 * The date library and its locales. The locale is kept per instance and never set globally, because all requests on
 * the rendering server share the library.
 */
@Injectable({ providedIn: 'root' })
export class InitializeMomentService {
  private readonly localeInUse = signal('es');
  readonly locale = this.localeInUse.asReadonly();
  private readonly moment: Moment = Object.assign(this.localised(dayjs), {
    // The library's `utc` takes a locale too, though its types omit it.
    utc: this.localised(dayjs.utc as LibraryFactory),
  });

  /** Loads and uses the date locale of a catalogue code. An unknown code keeps the current locale. */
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

  /** The short patterns of the locale in use. The library keeps the American ones to itself. */
  formats(): { L: string; LT: string } {
    return { L: 'MM/DD/YYYY', LT: 'h:mm A', ...dayjs.Ls[this.localeInUse()]?.formats };
  }

  /** Returns a factory of dates, each in the locale that is in use when it is created. */
  getMoment(): Moment {
    return this.moment;
  }

  /** Short for `getMoment()(value)`. */
  date(value?: dayjs.ConfigType): dayjs.Dayjs {
    return this.moment(value);
  }

  private localised(create: LibraryFactory): DateFactory {
    return (value, format, strict) => {
      const locale = this.localeInUse();
      return (format ? create(value, format, locale, strict) : create(value)).locale(locale);
    };
  }
}
