import { inject, Injectable, signal } from '@angular/core';
import { dayOf } from '@core/days/dates';
import { DeviceStorage, StorageKey } from '@core/services/device-storage.service';

/** The stored answer. Only the status is read; the day is informative. */
interface StoredConsent {
  status: 'declined' | 'accepted';
  expires: string;
}

/** Whether the visitor has accepted cookies. Outside scripts that can tell who reads what must wait for it. */
@Injectable({ providedIn: 'root' })
export class CookieConsent {
  private readonly storage = inject(DeviceStorage);
  private readonly accepted = signal(this.read());
  readonly isAccepted = this.accepted.asReadonly();

  accept(): void {
    this.accepted.set(true);
    this.storage.set(StorageKey.cookies, acceptedConsent());
  }

  private read(): boolean {
    const stored = this.storage.get<StoredConsent>(StorageKey.cookies);
    if (!stored) this.storage.set(StorageKey.cookies, declinedConsent());
    return stored?.status === 'accepted';
  }
}

/** The default until the visitor accepts. It expires in two years, formatted as "MM.DD.YYYY". */
export function declinedConsent(today = new Date()): StoredConsent {
  const [year, month, date] = dayOf(yearsLater(today, 2)).split('-');
  return { status: 'declined', expires: [month, date, year].join('.') };
}

/** Expires a year from today, at midnight. */
export function acceptedConsent(today = new Date()): StoredConsent {
  return { status: 'accepted', expires: yearsLater(today, 1).toISOString() };
}

function yearsLater(date: Date, years: number): Date {
  return new Date(date.getFullYear() + years, date.getMonth(), date.getDate());
}
