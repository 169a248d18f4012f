import { computed, DOCUMENT, effect, untracked } from '@angular/core';
import type { Injector } from '@angular/core';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { FuseSplashScreen } from '@core/services/fuse-splash-screen.service';
import { LinkToken } from '@core/services/link-token.service';
import { openOtherSessionDialog } from '@shared/dialogs/open-dialogs';
import { Refusal } from './guards/refusal.service';

/** Keeps the tab with the user and the club that it shows, and asks when another tab has signed in or out. */
export function followOtherTabs(injector: Injector): void {
  const authService = injector.get(AuthService);
  const clubsService = injector.get(ClubsService);
  const document = injector.get(DOCUMENT);
  const follow = () => authService.followOtherTabs();
  /** Another document is about to take the place of this one. */
  const isCovered = () => document.body.inert;
  document.defaultView?.addEventListener('storage', follow);
  // A page that the browser had suspended may have missed that event.
  document.addEventListener('visibilitychange', follow);

  // After a step back, some browsers show a page as it was left, which may be that of a former user.
  document.defaultView?.addEventListener('pageshow', ({ persisted }) => {
    follow();
    if (!persisted || !(isCovered() || authService.otherSession())) return;
    injector.get(FuseSplashScreen).coverPage();
    document.location.reload();
  });

  // A link in a new tab opens the club that the device holds, which must be that of the tab in use.
  document.defaultView?.addEventListener('focus', () => {
    if (clubsService.getClubData() && !authService.otherSession()) clubsService.setClubId(clubsService.getClubId());
  });

  // An open dialog follows further changes itself.
  const needsDecision = computed(() => !!authService.otherSession());
  effect(
    () => {
      if (needsDecision() && !isCovered()) untracked(() => void ask());
    },
    { injector },
  );

  async function ask(): Promise<void> {
    const isPrivate = !!authService.getMe();
    // A tab that a mailed link has opened is for whomever the link names.
    if (!isPrivate && injector.get(LinkToken).isHeld()) return;
    // The tab belongs to nobody, so there is only one answer, unless it would take something typed with it or cut it off.
    if (!isPrivate && !injector.get(Refusal).losesByReload()) return document.location.reload();
    // Like the page, the title may name somebody whom the next person does not know.
    const { title } = document;
    if (isPrivate) document.title = clubsService.getClubPublicName();
    const isSettled = await openOtherSessionDialog(injector, undefined, { coversPage: isPrivate });
    document.title = title;
    // Without its script there is no dialog, and the previous user's data would stay on the screen.
    if (!isSettled && isPrivate && authService.otherSession()) document.location.reload();
  }
}
