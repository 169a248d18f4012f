/*
 * Offers the actions on one publication that the user's rights allow, while reporting is offered
 * to everyone. Each action closes the popover first, and pinning, reporting and deleting then ask
 * for confirmation. A request runs through `attempt`, and a message follows only if that succeeds.
 * Pinning and deleting go through PublicationVersions, whereas editing is left to its own dialog.
 */
import { Component, computed, ElementRef, inject, Injector, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { GlobalVars } from '@globals/globals.variable';
import { ApiPublicationsService } from '@communications/api-publications.service';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { attempt, showSuccess } from '@shared/feedback/attempt';
import { tellDone } from '@shared/feedback/tell';
import { isLeft } from '@shared/forms/go-on';
import { openConfirmDialog, openLoginDialog, rebuildPage } from '@shared/dialogs/open-dialogs';
import type { ConfirmType } from '@shared/dialogs/confirm-dialog/confirm-types';
import { openEditPublicationDialog } from '../shared/open-dialogs';
import { PublicationVersions } from '../publication-versions.service';
import { watchAddress } from '../publication';
import type { PublicationRecord } from '../publication';
import { rightsOn } from '../rights';
import { closePopover } from './close-popover';

/** The menu to pin, report, delete or edit a publication. */
@Component({
  selector: 'app-publication-menu',
  imports: [TranslatePipe],
  template: `
    @if (rights().canPin) {
      <button type="button" (click)="pin()">
        <i class="fas fa-thumbtack" aria-hidden="true"></i>
        {{ pinText() | translate }}
      </button>
    }
    <button type="button" (click)="report()">
      <i class="far fa-flag" aria-hidden="true"></i>
      {{ 'module.publications.report_publication' | translate }}
    </button>
    @if (rights().canDelete) {
      <button type="button" (click)="remove()">
        <i class="far fa-trash-can" aria-hidden="true"></i>
        {{ 'module.publications.remove_publication' | translate }}
      </button>
    }
    @if (rights().canEdit) {
      <button type="button" (click)="edit()">
        <i class="fas fa-pen" aria-hidden="true"></i>
        {{ 'global.common.edit' | translate }}
      </button>
    }
  `,
  styleUrl: './popover-menu.scss',
})
export class PublicationMenuComponent {
  private readonly apiPublicationsService = inject(ApiPublicationsService);
  private readonly authService = inject(AuthService);
  private readonly clubsService = inject(ClubsService);
  private readonly versions = inject(PublicationVersions);
  private readonly globalVars = inject(GlobalVars);
  private readonly injector = inject(Injector);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly publication = input.required<PublicationRecord>();
  /** The list that the card appears in, unless it is the club's own feed. */
  readonly filter = input<string>();

  protected readonly rights = computed(() =>
    rightsOn(this.publication(), this.authService, this.clubsService.getClubId()),
  );
  protected readonly pinText = computed(() => {
    // In the feed of a team, game or user, the label must say that it pins to the club's feed.
    if (this.filter()) {
      return this.publication().isSet ? 'module.publications.detach_club' : 'module.publications.attach_club';
    }
    return this.publication().isSet ? 'module.publications.detach' : 'module.publications.attach';
  });

  protected async pin(): Promise<void> {
    // The new state is the opposite of the present one: a pinned publication asks for
    // 'unfix-publication' and is saved with isSet false.
    const isSet = !this.publication().isSet;
    // Kept from before the save, because the label is computed from `isSet` and would name the
    // opposite action once the record has changed.
    const action = this.pinText();
    if (!(await this.confirm(isSet ? 'fix-publication' : 'unfix-publication'))) return;
    if (!(await attempt(this.injector, this.savePinned(isSet)))) return;
    tellDone(this.injector, action);
    if (isLeft(this.injector)) return;
    // From a filtered list the user is also taken to the home page, since the pin applies to the
    // club's feed and not to that list.
    window.scrollTo({ top: 0 });
    if (this.filter()) await this.globalVars.navigate('/');
  }

  protected async report(): Promise<void> {
    closePopover(this.element);
    // After signing in the page is rebuilt and the report is not continued, so the user has to
    // choose it again.
    if (!this.authService.isLoggedIn()) {
      if (await openLoginDialog(this.injector)) await rebuildPage(this.injector);
      return;
    }
    if (!(await this.confirm('report-publication'))) return;
    const { clubId, id } = this.publication();
    const reporting = this.apiPublicationsService.informOnPublication(clubId, id, { informed: true });
    if (await attempt(this.injector, reporting)) showSuccess(this.injector, 'module.publications.reported');
  }

  protected async remove(): Promise<void> {
    closePopover(this.element);
    const publication = this.publication();
    // The answer is the ids to delete, which are passed on as they are. Without them nothing is
    // deleted.
    const ids = await this.versions.confirm('delete-publication', publication, publication.card.title);
    if (!ids) return;
    const removing = this.apiPublicationsService.deletePublication(ids);
    if (await attempt(this.injector, removing)) tellDone(this.injector, 'module.publications.remove_publication');
  }

  protected edit(): void {
    closePopover(this.element);
    void openEditPublicationDialog(this.injector, this.publication());
  }

  /** The API replaces the whole publication, so it is fetched again first in case someone else has changed it. */
  private async savePinned(isSet: boolean): Promise<void> {
    // A failed fetch rejects here, before anything is saved, and `attempt` in pin() receives that
    // rejection.
    const stored = await firstValueFrom(this.versions.load(this.publication()));
    // Because the save replaces everything, a card field that is missing from the body would not
    // survive pinning. Records are reduced to ids, so a game tag with gameId 7 becomes games: [7].
    // An empty text or list spreads nothing, which leaves its key out altogether.
    const { title, text, images, games, teams, categories, video } = stored.card;
    const body = {
      title: title ?? '',
      isSet,
      ...(text && { text }),
      ...(games.length && { games: games.map(({ gameId }) => gameId) }),
      ...(images.length && { images }),
      ...(teams.length && { teams: teams.map(({ teamId }) => teamId) }),
      ...(categories.length && { categories: categories.map(({ categoryId }) => categoryId) }),
      ...(video && { video: watchAddress(video) }),
    };
    await this.versions.save(stored, body);
  }

  /**
   * Closing the popover here spares pin() from doing it. The other actions call closePopover
   * themselves, as they may open a dialog without passing through this method.
   */
  private confirm(type: ConfirmType): Promise<boolean> {
    closePopover(this.element);
    return openConfirmDialog(this.injector, { type, subject: this.publication().card.title });
  }
}
