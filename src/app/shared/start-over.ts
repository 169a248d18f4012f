import { DOCUMENT } from '@angular/core';
import type { Injector } from '@angular/core';
import { GlobalVars } from '@globals/globals.variable';
import { UnderWay } from '@core/requests/running-writes';
import { Unsent } from '@core/requests/unsent';
import { TabStorage } from '@core/services/device-storage.service';
import { FuseSplashScreen } from '@core/services/fuse-splash-screen.service';
import { UnsavedChanges } from './forms/unsaved-changes';

/** A dead line must not keep the user from signing out. */
const orTwentySeconds = (work?: Promise<void>) =>
  Promise.race([work, new Promise((resolve) => setTimeout(resolve, 20_000))]);

interface Next {
  /** The page to open, if not the club's home. */
  address?: string;
  endSession?: () => Promise<void>;
}

/**
 * A document belongs to one person. This loads a new one, so that nothing of the present user is left in memory, once what
 * they are sending has come to its end. Changes that have not been sent are asked about first.
 */
export async function startOver(injector: Injector, { address = '/', endSession }: Next = {}): Promise<void> {
  if (!(await injector.get(UnsavedChanges).mayLose())) return;
  injector.get(FuseSplashScreen).coverPage();
  await orTwentySeconds(injector.get(UnderWay).hasEnded());
  await orTwentySeconds(endSession?.());
  injector.get(Unsent).giveUp();
  injector.get(TabStorage).close();
  injector.get(DOCUMENT).location.assign(injector.get(GlobalVars).setLanguageInUrl(address));
}
