import { computed, effect, inject, Injectable, signal, TransferState, untracked } from '@angular/core';
import { catchError, forkJoin, map, of } from 'rxjs';
import type { Observable, Subscription } from 'rxjs';
import { GlobalVars } from '@globals/globals.variable';
import { ApiOpenInscriptionsService } from '@communications/api-open-inscriptions.service';
import { ApiWordpressService } from '@communications/api-wordpress.service';
import type { ClubLanguageRecord, ContentMenuItem } from '@core/records';
import { followRecords } from '@core/requests/record-changes';
import { AppService } from '@core/services/app.service';
import { onClubChange } from '@core/services/club-scope.service';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { DeviceStorage, StorageKey } from '@core/services/device-storage.service';
import { RegistrationsRequestsService } from '@core/services/registrations-requests.service';
import { flatMenu, isMenu, mobileMenu, topMenu } from './site-menu';

/**
 * The club's site menu, for the top bar of wide screens and the "more" page of phones. The copy stored on the device
 * shows immediately, and stays if the menu fails to load.
 */
@Injectable({ providedIn: 'root' })
export class SiteMenu {
  private readonly apiWordpressService = inject(ApiWordpressService);
  private readonly apiInscriptionsService = inject(ApiOpenInscriptionsService);
  private readonly appService = inject(AppService);
  private readonly authService = inject(AuthService);
  private readonly clubsService = inject(ClubsService);
  private readonly storage = inject(DeviceStorage);
  private readonly globalVars = inject(GlobalVars);

  private readonly items = signal<ContentMenuItem[] | null>(null);
  private readonly registrations = signal(0);
  private readonly isUpdating = signal(false);
  private readonly hasFailed = signal(false);
  private loading?: Subscription;

  /** Identifies the menu to show, which depends on the club and the language. */
  private readonly edition = computed(() => {
    const club = this.clubsService.getClubData();
    return club && `${club.id} ${this.clubsService.getLanguageInUse()?.id}`;
  });
  private heldEdition: string | null = null;

  readonly entries = computed(() => {
    const club = this.clubsService.getClubData();
    const hasModule = (name: string) => this.clubsService.hasActiveModule(name);
    return club ? topMenu(this.items() ?? [], club, this.registrations(), hasModule) : [];
  });
  readonly mobileEntries = computed(() => mobileMenu(this.entries(), this.clubsService.getClubData()?.type));
  /** Whether the user may open the menu's editor. */
  readonly mayEdit = computed(() => this.authService.hasSomeRole(['ADM', 'EDI']));
  readonly state = computed(() => {
    if (this.isUpdating()) return 'updating';
    if (this.items()) return 'ready';
    return this.hasFailed() ? 'failed' : 'loading';
  });

  constructor() {
    inject(RegistrationsRequestsService).subscribe('update', () => this.load());
    followRecords(['registration'], () => this.load());
    followRecords(['page'], () => {
      this.isUpdating.set(true);
      this.load();
    });
    onClubChange(() => this.items.set(null));

    // After server rendering, the transfer cache has a newer menu than storage, and reading it needs no request.
    let mayUseStored = inject(TransferState).isEmpty;
    const hasStored = this.takeStored();
    effect(() => {
      if (!this.edition()) return;
      untracked(() => (mayUseStored && hasStored ? this.countRegistrations() : this.load()));
      mayUseStored = false;
    });
  }

  load(): void {
    const edition = this.edition();
    if (!edition) return;
    this.loading?.unsubscribe();
    this.hasFailed.set(false);
    this.loading = forkJoin([this.apiWordpressService.getMenu('top-menu'), this.activeRegistrations()]).subscribe({
      next: ([items, registrations]) => {
        this.heldEdition = edition;
        this.items.set(Array.isArray(items) ? items : []);
        this.registrations.set(registrations);
        this.settle();
      },
      error: () => {
        this.hasFailed.set(true);
        this.settle();
      },
    });
  }

  private countRegistrations(): void {
    this.loading = this.activeRegistrations().subscribe((registrations) => {
      this.registrations.set(registrations);
      this.settle();
    });
  }

  /** Falls back to the last known count if the request fails. */
  private activeRegistrations(): Observable<number> {
    return this.apiInscriptionsService.getInscriptionsActiveNew(true).pipe(
      map((count: unknown) => (Array.isArray(count) ? count.length : Number(count) || 0)),
      catchError(() => of(this.registrations())),
    );
  }

  private takeStored(): boolean {
    const isLoaded = this.storage.getText(StorageKey.menuTopLoaded) === 'true';
    const stored = this.storage.get(StorageKey.menuTop);
    const entries = isLoaded && isMenu(stored) ? flatMenu(stored) : [];
    if (!this.edition() || !entries.length) return false;
    this.heldEdition = this.edition();
    this.items.set(entries.map(({ item }) => item));
    this.registrations.set(entries.some(({ description, show }) => description === 'registrations' && show) ? 1 : 0);
    return true;
  }

  /** Stores the menu for the next visit and broadcasts that it has loaded. */
  private settle(): void {
    this.isUpdating.set(false);
    if (!this.items() || this.heldEdition !== this.edition()) return;
    if (this.isOfDevice()) {
      this.storage.set(StorageKey.menuTop, this.entries());
      this.storage.setText(StorageKey.menuTopLoaded, 'true');
      this.storage.set(StorageKey.menuMobile, this.mobileEntries());
    }
    this.globalVars.navbarTop.menuLoaded = true;
    this.appService.broadcast('menuLoaded', {});
  }

  /** Whether the device still holds this tab's club and language. Another tab may have chosen others since. */
  private isOfDevice(): boolean {
    const language = this.storage.get<ClubLanguageRecord>(StorageKey.language);
    return (
      this.storage.getText(StorageKey.menuClubId) === this.clubsService.getClubId() &&
      language?.id === this.clubsService.getLanguageInUse()?.id
    );
  }
}
