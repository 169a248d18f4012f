/*
 * Gathers what a publication's card shows and handles its actions. Nearly everything displayed is
 * computed from the publication input, the club's data, the user's rights and the list the card
 * stands in. Expanded text and likes are local state that starts again with another publication.
 * Liking and commenting lead signed-out users to the login dialog, and a successful login rebuilds
 * the page. Clicks anywhere in the card also reach a host listener, which takes care of links.
 */
import { isPlatformServer } from '@angular/common';
import { Component, computed, inject, Injector, input, linkedSignal, PLATFORM_ID, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { GlobalVars } from '@globals/globals.variable';
import { ApiPublicationsService } from '@communications/api-publications.service';
import { AppService } from '@core/services/app.service';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { ImagesService } from '@core/services/images.service';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { attempt } from '@shared/feedback/attempt';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';
import { openLoginDialog, rebuildPage } from '@shared/dialogs/open-dialogs';
import { HtmlDirective } from '@shared/text/html.directive';
import { PersonComponent } from '@shared/people/person.component';
import { SafePipe } from '@shared/text/safe.pipe';
import { TimeAgoPipe } from '@shared/text/time-ago.pipe';
import { addressOfPublication, beginningOf, isLong, namesOfGame } from '../publication';
import type { PublicationRecord } from '../publication';
import { isTranslatable, mayComment, rightsOn } from '../rights';
import { openPublishDialog } from '../shared/open-dialogs';
import { PublicationCommentsComponent } from './publication-comments.component';
import { PublicationGameWidgetComponent } from './publication-game-widget.component';
import { PublicationImagesComponent } from './publication-images.component';
import { PublicationMenuComponent } from './publication-menu.component';
import { PublicationVideoComponent } from './publication-video.component';
import { ShareMenuComponent } from './share-menu.component';

/** The filter of the list that contains a card, unless it is the club's own feed. */
export type CardFilter = 'filterTeam' | 'filterGame' | 'filterUser';

/** A publication's card with its actions. Menus, videos and the details of games load on demand. */
@Component({
  selector: 'app-publication',
  imports: [
    AppLinkDirective,
    HtmlDirective,
    LazyLoadImageDirective,
    PersonComponent,
    PublicationCommentsComponent,
    PublicationGameWidgetComponent,
    PublicationImagesComponent,
    PublicationMenuComponent,
    PublicationVideoComponent,
    SafePipe,
    ShareMenuComponent,
    TimeAgoPipe,
    TranslatePipe,
  ],
  templateUrl: './publication.component.html',
  styleUrls: ['./publication.component.scss', './popover.scss'],
  host: { '[class.is-served]': 'isServer', '(click)': 'onClick($event)' },
})
export class PublicationComponent {
  private readonly apiPublicationsService = inject(ApiPublicationsService);
  private readonly appService = inject(AppService);
  private readonly authService = inject(AuthService);
  private readonly clubsService = inject(ClubsService);
  private readonly imagesService = inject(ImagesService);
  private readonly globalVars = inject(GlobalVars);
  private readonly injector = inject(Injector);
  protected readonly isServer = isPlatformServer(inject(PLATFORM_ID));

  readonly publication = input.required<PublicationRecord>();
  readonly destination = input<'single-page'>();
  readonly filter = input<CardFilter>();
  /** Whether its image is among the first things on the page. */
  readonly isFirst = input(false);

  /** The browser opens a menu even before the card's code has come. The click is then repeated, and loads its entries. */
  protected readonly needsMenu = signal(false);
  protected readonly needsShareMenu = signal(false);

  protected readonly card = computed(() => this.publication().card);
  protected readonly link = computed(() => addressOfPublication(this.publication()));
  /** Null for a post that is shown in every language. */
  protected readonly language = computed(() => {
    const { languageId } = this.publication();
    return (
      this.clubsService
        .getClubLanguages()
        .find(({ id }) => id === languageId)
        ?.language.code.toLowerCase() ?? null
    );
  });
  protected readonly isSinglePage = computed(() => this.destination() === 'single-page');

  /** Some clubs show their news without the authors' names, and their own without the logo. */
  protected readonly isAuthorHidden = computed(() => !!this.clubsService.getClubData()?.clubConfig?.hideClubPubUser);
  protected readonly clubName = computed(() => this.clubsService.getClubPublicName());
  protected readonly clubLogo = computed(() =>
    this.isAuthorHidden() ? null : this.imagesService.getClubLogoThumbnailUrl(this.publication().clubId),
  );

  private readonly text = computed(() => this.card().text ?? '');
  /**
   * Another publication in the same card starts folded again, even if the former one had been
   * expanded.
   */
  private readonly isExpanded = linkedSignal({ source: () => this.publication().id, computation: () => false });
  /**
   * On the publication's own page the text is never shortened. Elsewhere a long one is cut by
   * beginningOf until expand() is called.
   */
  protected readonly hasMore = computed(() => !this.isSinglePage() && !this.isExpanded() && isLong(this.text()));
  protected readonly shownText = computed(() => (this.hasMore() ? beginningOf(this.text()) : this.text()));

  private readonly hasCompetitions = computed(
    () => this.clubsService.getClubData()?.clubModules?.competition === 'active',
  );
  /**
   * In the list of a game its widget would repeat what the page is about, so the games become
   * plain tags there. Clubs without an active competition module get no widget.
   */
  protected readonly games = computed(() =>
    this.hasCompetitions() && this.filter() !== 'filterGame' ? this.card().games : [],
  );

  /**
   * The order is games, teams, categories. In a game's list, a card with one game and two teams
   * has three tags, and in any other list just the two teams.
   */
  protected readonly tags = computed(() => {
    const { games, teams, categories } = this.card();
    return [
      ...(this.filter() === 'filterGame' ? games : []).map((game) => ({
        text: namesOfGame(game),
        link: ['/games', game.gameId],
      })),
      ...teams.map(({ teamId, editableName }) => ({ text: editableName, link: ['/team', teamId] })),
      ...categories.map(({ name, lastSlug }) => ({ text: name, link: ['/category', lastSlug ?? ''] })),
    ];
  });

  /**
   * With a single club language there is nothing to translate into.
   */
  protected readonly isTranslatable = computed(
    () => this.clubsService.getClubLanguages().length > 1 && isTranslatable(this.publication()),
  );
  protected readonly canTranslate = computed(
    () =>
      this.isTranslatable() &&
      rightsOn(this.publication(), this.authService, this.clubsService.getClubId()).canTranslate,
  );
  /**
   * True for signed-out users as well, so that they see the action and comment() can ask them to
   * sign in.
   */
  protected readonly canComment = computed(() => !this.authService.isLoggedIn() || mayComment(this.authService));
  /** A signed-in user needs a role in the club to like its news. */
  protected readonly canLike = computed(() => !this.authService.isLoggedIn() || this.authService.isClubUser());

  /**
   * A writable copy, so that a like shows before the server has confirmed it. A new publication
   * record replaces it with the likes it brings.
   */
  private readonly likes = linkedSignal(() => this.publication().likes ?? []);
  protected readonly likeCount = computed(() => this.likes().length);
  protected readonly isLiked = computed(() => this.likes().some(({ userId }) => userId === this.authService.getId()));
  /**
   * Blocks a second click during a save. Otherwise two saves could overlap, and a failure of one
   * would restore a list that ignores the other.
   */
  private isLikeSaving = false;

  protected readonly isCommenting = signal(false);

  protected expand(): void {
    this.isExpanded.set(true);
  }

  protected async like(): Promise<void> {
    if (!this.authService.isLoggedIn()) return this.signIn();
    if (this.isLikeSaving) return;
    // Kept to undo the change if saving fails. With likes of users 4 and 9, a click by user 9
    // leaves just 4 at once, and a failure brings both back.
    const former = this.likes();
    const isLiked = !this.isLiked();
    const userId = this.authService.getId();
    this.isLikeSaving = true;
    this.likes.set(isLiked ? [...former, { userId }] : former.filter((like) => like.userId !== userId));
    // Sends the wanted state, not a toggle.
    const saving = this.apiPublicationsService.changeLike(this.publication().id, isLiked);
    // The former list is restored before the flag is released, so the next click starts from the
    // right state.
    if (!(await attempt(this.injector, saving))) this.likes.set(former);
    this.isLikeSaving = false;
  }

  protected async comment(): Promise<void> {
    if (!this.authService.isLoggedIn()) return this.signIn();
    this.isCommenting.set(true);
  }

  protected translate(): void {
    void openPublishDialog(this.injector, { original: this.publication() });
  }

  /** Handles clicks on links in the text, so that links to the club's own pages open without a full page load. */
  protected onClick(event: MouseEvent): void {
    // The click may land on an element inside the link, such as an icon, so the nearest enclosing
    // link is looked up. The forced navigation below is set for any link in the card.
    const link = (event.target as Element).closest('a');
    if (!link) return;
    // In a single-club build the home page opens only for signed-in users or after a forced navigation.
    this.appService.setForceNavigation(true);
    // Null for links outside the text, which keep their own handling. getAttribute returns the
    // address as written, where the href property would give it resolved to a full URL.
    const address = link.closest('.text') && link.getAttribute('href');
    // Clicks with another button or with Ctrl, Meta or Shift stay with the browser, which may open
    // a new tab or window.
    if (!address || event.button || event.ctrlKey || event.metaKey || event.shiftKey) return;
    event.preventDefault();
    this.globalVars.openHyperLink(address);
  }

  /**
   * The action that led here is not repeated after the login, so the user has to click again.
   */
  private async signIn(): Promise<void> {
    if (await openLoginDialog(this.injector)) await rebuildPage(this.injector);
  }
}
