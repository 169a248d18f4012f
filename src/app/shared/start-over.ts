import { DOCUMENT } from '@angular/core';
import type { Injector } from '@angular/core';
import { GlobalVars } from '@globals/globals.variable';
import { UnderWay } from '@core/requests/running-writes';
import { Unsent } from '@core/requests/unsent';
import { AuthService } from '@core/services/auth.service';
import { TabStorage } from '@core/services/device-storage.service';
import { FuseSplashScreen } from '@core/services/fuse-splash-screen.service';
import { UnsavedChanges } from './forms/unsaved-changes';

/** A dead line must not keep the user from signing out. */
const orTwentySeconds = (work: Promise<void>) =>
  Promise.race([work, new Promise((resolve) => setTimeout(resolve, 20_000))]);

interface Next {
  /** The page to open, if not the club's home. */
  address?: string;
  signsOut?: boolean;
}

/**
 * A document belongs to one person. This loads a new one, so that nothing of the present user is left in memory, once what
 * they are sending has come to its end. Changes that have not been sent are asked about first.
 */
export async function startOver(injector: Injector, { address = '/', signsOut }: Next = {}): Promise<void> {
  if (!(await injector.get(UnsavedChanges).mayLose())) return;
  const authService = injector.get(AuthService);
  injector.get(FuseSplashScreen).coverPage();
  // Whoever closes the window or reloads the page meanwhile has signed out, too.
  if (signsOut) authService.leaveDevice();
  await orTwentySeconds(injector.get(UnderWay).hasEnded());
  if (signsOut) await orTwentySeconds(authService.endSession());
  injector.get(Unsent).giveUp();
  injector.get(TabStorage).close();
  injector.get(DOCUMENT).location.assign(injector.get(GlobalVars).setLanguageInUrl(address));
}
