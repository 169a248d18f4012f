import { isPlatformBrowser } from '@angular/common';
import { inject, Injectable, PLATFORM_ID } from '@angular/core';

/** Every key that the application keeps on the device. */
export const StorageKey = {
  session: 'currentUser',
  clubId: 'current_club_id',
  menuClubId: 'clubId_menu',
  language: 'languageInUse',
  menuTopLoaded: 'menu_top_loaded',
  menuTop: 'menu_top_public',
  menuMobile: 'menu_mobile_public',
  cookies: 'cookies_acceptance',
  /** Followed by a table's title: the keys of the columns that the person has chosen, in their order. */
  tableColumns: 'tableConfig_',
} as const;

/** The device's persistent storage. On the rendering server reads return nothing and writes are ignored. */
@Injectable({ providedIn: 'root' })
export class DeviceStorage {
  private readonly storage = isPlatformBrowser(inject(PLATFORM_ID)) ? openStorage() : null;

  getText(key: string): string | null {
    return this.storage?.getItem(key) ?? null;
  }

  setText(key: string, value: string): void {
    try {
      this.storage?.setItem(key, value);
    } catch (error) {
      // A full or locked storage costs the memory of this value, not the page.
      console.warn('Nothing could be stored on this device', error);
    }
  }

  get<T>(key: string): T | null {
    try {
      return JSON.parse(this.getText(key) ?? 'null') as T | null;
    } catch {
      return null;
    }
  }

  set(key: string, value: unknown): void {
    if (this.storage) this.setText(key, JSON.stringify(value));
  }

  remove(...keys: string[]): void {
    for (const key of keys) this.storage?.removeItem(key);
  }

  /** The site menus are kept ready for the next visit; a change of club, language or pages makes them old. */
  dropMenus(): void {
    this.remove(StorageKey.menuTopLoaded, StorageKey.menuTop, StorageKey.menuMobile);
  }
}

function openStorage(): Storage | null {
  try {
    return window.localStorage;
  } catch {
    // Blocked by the browser's settings.
    return null;
  }
}
