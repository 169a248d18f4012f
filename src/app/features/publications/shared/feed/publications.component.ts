/*
 * Shows a feed of publications for the club, a team, a game or a person, with banners above it on
 * the home page. The filter inputs are reduced to one `kind`, which decides the scope of the list,
 * the filter given to the cards and the text for an empty list. The list is opened once, on
 * initialisation; the frame and the cards then draw on that same list. On a game's feed, people
 * with the right to publish also get a button for it.
 */
import { booleanAttribute, Component, computed, inject, Injector, input, linkedSignal, signal } from '@angular/core';
import type { OnInit } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { GlobalVars } from '@globals/globals.variable';
import { PUBLICATIONS_PER_PAGE } from '@communications/api-publications.service';
import type { Id } from '@core/records';
import { AppService } from '@core/services/app.service';
import { AuthService } from '@core/services/auth.service';
import { mayPublish } from '@core/rights';
import { openPublishDialog } from '../open-dialogs';
import { BannersTopComponent } from '../../banners-top/banners-top.component';
import type { CardFilter } from '../../card/publication.component';
import { ListFrameComponent } from '../../feed/list-frame.component';
import { PublicationCardsComponent } from '../../feed/publication-cards.component';
import { PublicationList } from '../../feed/publication-list';
import type { ListScope } from '../../feed/publication-list';

/**
 * What follows from the chosen filter: `filter` goes to the cards, `scope` to the list, and
 * `noneText` is the key of the text for an empty list.
 */
interface FeedKind {
  filter?: CardFilter;
  scope: ListScope;
  noneText: string;
}

/** The news: of the whole club, or of one team, game or person. */
@Component({
  selector: 'app-publications',
  imports: [BannersTopComponent, ListFrameComponent, PublicationCardsComponent, TranslatePipe],
  template: `
    @if (appService.getIsPageHome()) {
      <!-- Hydrates before the first banner rotates, which happens after five seconds. -->
      @defer (on immediate; hydrate on interaction; hydrate on timer(3s)) {
        <app-banners-top />
      } @placeholder {
        <div aria-busy="true" hidden></div>
      }
    }
    <app-list-frame
      [list]="list"
      [noneText]="kind().noneText"
      [hasButton]="hasButton()"
      (scrolled)="hasScrolled.set(true)"
    >
      <app-publication-cards
        [publications]="list.publications()"
        [filter]="kind().filter"
        [hasColumns]="hasColumns()"
      />
    </app-list-frame>
    @if (canPublish()) {
      <button type="button" (click)="publish()">{{ 'module.games.publish_game' | translate }}</button>
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-4);
      grid-template-columns: minmax(0, 1fr);
    }

    [aria-busy] + app-list-frame {
      animation: var(--wait-for-above);
    }

    button {
      min-height: 48px;
      padding: 0 var(--space-6);
      border-radius: 24px;
      background: var(--primary-zaldek-color);
      box-shadow: var(--button-edge);
      color: var(--on-primary);
      font-weight: 700;
      justify-self: center;
    }
  `,
})
export class PublicationsComponent implements OnInit {
  private readonly authService = inject(AuthService);
  private readonly globalVars = inject(GlobalVars);
  private readonly injector = inject(Injector);
  protected readonly appService = inject(AppService);
  protected readonly list = new PublicationList();

  /** If several filters are set, the first one applies. */
  readonly filterTeam = input<Id>();
  readonly filterGame = input<Id>();
  readonly filterUser = input<Id>();
  /** Uses several columns where there is room. */
  readonly PublicationColumns = input(false, { transform: booleanAttribute });

  /**
   * Team goes before game, and game before person: with team 3 and game 7 set, the scope is
   * `teamLabel` 3 and the game is ignored. An empty id counts as not set.
   */
  protected readonly kind = computed((): FeedKind => {
    const [team, game, user] = [this.filterTeam(), this.filterGame(), this.filterUser()];
    if (team) {
      const noneText = 'module.publications.no_publications_team';
      return { filter: 'filterTeam', scope: { type: 'teamLabel', id: team }, noneText };
    }
    if (game) {
      const noneText = 'module.publications.no_publications_game';
      return { filter: 'filterGame', scope: { type: 'gameLabel', id: game }, noneText };
    }
    // A person's feed shares the general text for an empty list.
    const noneText = 'module.publications.no_publications';
    return user ? { filter: 'filterUser', scope: { type: 'userId', id: user }, noneText } : { scope: {}, noneText };
  });

  /** Once the window has been narrow, the list stays in a single column. */
  protected readonly hasColumns = linkedSignal<boolean, boolean>({
    source: () => this.PublicationColumns() && !this.globalVars.isMobile(),
    // On the first run `before` is undefined, so the value is simply `hasRoom`. After that a false
    // value holds: wide, narrow, wide gives true, false, false.
    computation: (hasRoom, before) => hasRoom && before?.value !== false,
  });

  /** With sponsors or social feeds shown, a button loads more, so that users can reach the bottom of the page. */
  protected readonly hasScrolled = signal(false);
  /**
   * A count that is not a multiple of the page size means the last page came back short, so
   * nothing is left to load. If pages held 10, the button would stay at 20 publications and go at
   * 23. Zero is excluded separately, since it is a multiple of everything. Once `scrolled` has
   * fired, the button does not come back.
   */
  protected readonly hasButton = computed(
    () =>
      (this.globalVars.showSponsors || this.globalVars.showRRSS) &&
      !this.globalVars.isMobile() &&
      !this.hasScrolled() &&
      this.list.publications().length > 0 &&
      this.list.publications().length % PUBLICATIONS_PER_PAGE === 0,
  );

  /**
   * Depends on the filter that won, so a game given together with a team brings no button.
   */
  protected readonly canPublish = computed(() => this.kind().filter === 'filterGame' && mayPublish(this.authService));

  ngOnInit(): void {
    // Inputs have no bound values yet in the constructor, so the scope can be read here at the
    // earliest.
    this.list.open(this.kind().scope);
  }

  protected publish(): void {
    // The empty record is not the same as undefined, which the opener accepts too: see
    // PublishDialogData.
    void openPublishDialog(this.injector, {});
  }
}
