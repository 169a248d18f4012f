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
  renewedPictures: 'renewed_pictures',
  /** A prefix, followed by a table's title. Stores the keys of the selected columns, in order. */
  tableColumns: 'tableConfig_',
} as const;

/** The device's persistent storage. On the rendering server reads return nothing and writes are ignored. */
@Injectable({ providedIn: 'root' })
export class DeviceStorage {
  protected storage = isPlatformBrowser(inject(PLATFORM_ID)) ? this.open() : null;

  getText(key: string): string | null {
    return this.storage?.getItem(key) ?? null;
  }

  setText(key: string, value: string): void {
    try {
      this.storage?.setItem(key, value);
    } catch (error) {
      // If the storage is full, the value is lost but the page keeps working. The former value must not come back.
      this.remove(key);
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

  /** Clears the cached site menus, which become stale when the club, the language or the pages change. */
  dropMenus(): void {
    this.remove(StorageKey.menuTopLoaded, StorageKey.menuTop, StorageKey.menuMobile);
  }

  clear(): void {
    this.storage?.clear();
  }

  protected kind(): 'localStorage' | 'sessionStorage' {
    return 'localStorage';
  }

  private open(): Storage | null {
    try {
      return window[this.kind()];
    } catch {
      // Blocked by the browser's settings.
      return null;
    }
  }
}

/** The storage of this tab alone. It outlasts a reload, and signing out clears it. */
@Injectable({ providedIn: 'root' })
export class TabStorage extends DeviceStorage {
  /** Removes everything, and takes nothing more from this document. */
  close(): void {
    this.clear();
    this.storage = null;
  }

  protected override kind(): 'sessionStorage' {
    return 'sessionStorage';
  }
}
