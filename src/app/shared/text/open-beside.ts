import type { Injector } from '@angular/core';
import { environment } from '@environments/environment';
import { GlobalVars } from '@globals/globals.variable';
import { ClubsService } from '@core/services/clubs.service';
import { Phone } from '@core/services/phone.service';

/**
 * Opens a public page without leaving the current one, whose form would lose what was typed. The phone application has
 * no second window, so it shows the page of the club's site; only if the club has no site does it leave the form.
 */
export function openBeside(injector: Injector, address: string): void {
  const globalVars = injector.get(GlobalVars);
  const path = globalVars.setLanguageInUrl(address);
  if (!environment.app) window.open(path, '_blank', 'noopener');
  else if (!injector.get(ClubsService).getClubData()?.clubUrl) void globalVars.navigate(path);
  else injector.get(Phone).openBrowser(globalVars.getOrigin() + path, 'location=yes');
}
