import { Injectable, signal } from '@angular/core';
import { live } from '../live';
import type { LayoutName } from '../page-layouts';
import type { ClubLanguageRecord, Id } from '../records';
import { EventStream } from './event-stream';

/**
 * The application-wide events and their payloads, for screens that do not know each other. A parent and its child use an
 * output instead. Delivery is synchronous, and nothing is kept for later listeners. A subscription made while a screen is
 * constructed ends with that screen. A feature declares its own events next to the payload's type:
 *
 *     declare module '…/core/services/app.service' { interface AppEvents { teamChanged: TeamRecord } }
 */
export interface AppEvents {
  /** A screen sends this when it opens, to select its page layout. */
  setLayout: { t: LayoutName };
  /** Navigates, bypassing the sign-in guard. */
  navigate: { url: string[]; params?: Record<string, unknown> };
  setClubId: { id: Id; url?: string };
  resetStyles: object;
  changeLanguage: { lastLanguage: string; language: ClubLanguageRecord };
  changeImages: unknown;
  openDrawer: { notificationNumber: number; taskNumber: number };
  logedIn: undefined;
  login: object;
  logout: object;
  /** Closes a confirm dialog in wait mode once its action has finished. */
  'close-modal': undefined;
  asideReload: { position: 'left' | 'right' };
  openModal: { open: boolean; imagesModal: unknown[]; imagePointer: number };
  navbarBottomVisibility: { show: boolean };
  'reload-notification-number': undefined;
  'read-notifications': object;
  updateClub: object;
  changeForceLanguage: string;
  userPage: { userFullName: string; userPage: string; imageLogoUrl: string };
  noUserPage: object;
  onLoadNavbar: undefined;
  menuLoaded: object;
  errorImageTeam: { teamId: Id | undefined };
}

/** The application's event bus, and the few values that screens, guards and bars share. */
@Injectable({ providedIn: 'root' })
export class AppService extends EventStream<AppEvents> {
  private readonly state = live({
    isAdminView: false,
    isHome: false,
    forceNavigation: false,
    navScheme: [] as string[],
  });
  private readonly data = signal<unknown>(null);

  setIsAdmin(value = true): void {
    this.state.isAdminView = value;
  }

  getIsAdmin(): boolean {
    return this.state.isAdminView;
  }

  setIsHome(value: boolean): void {
    this.state.isHome = value;
  }

  getIsHome(): boolean {
    return this.state.isHome;
  }

  /** An alias of `setIsHome`, used by the sign-in guard and the sign-in page. */
  setIsPageHome(value: boolean): void {
    this.setIsHome(value);
  }

  getIsPageHome(): boolean {
    return this.getIsHome();
  }

  setForceNavigation(value: boolean): void {
    this.state.forceNavigation = value;
  }

  getForceNavigation(): boolean {
    return this.state.forceNavigation;
  }

  /** Ids of the section tabs to hide on the page shown. */
  setNavScheme(tabs: string[]): void {
    this.state.navScheme = tabs;
  }

  getNavScheme(): string[] {
    return this.state.navScheme;
  }

  /** Passes a record to the next screen, which clears it. */
  setData(record?: unknown): void {
    this.data.set(record ?? null);
  }

  getData<T = unknown>(): T | null {
    return this.data() as T | null;
  }
}
