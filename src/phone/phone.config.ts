/*
 * Decides once, as the module loads, whether native providers join the configuration. Merged after
 * the shared ones, they win for the same token.
 */
import { inject, provideAppInitializer } from '@angular/core';
import type { ApplicationConfig } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { PageAddress } from '@core/services/page-address.service';
import { Phone } from '@core/services/phone.service';
import { ClubSiteAddress } from './club-site-address.service';
import { removeDeviceFiles } from './device-files';
import { NativePhone } from './native-phone.service';
import { WebViewLinks } from './web-view-links.service';

/** Opened in an ordinary browser, the phone build finds no bridge and keeps the browser's behaviour. */
export const phoneConfig: ApplicationConfig = {
  providers: Capacitor.isNativePlatform()
    ? [
        { provide: Phone, useClass: NativePhone },
        { provide: PageAddress, useClass: ClubSiteAddress },
        provideAppInitializer(() => {
          // `inject` works only in the initializer's synchronous part, so no `await` may precede
          // it.
          inject(WebViewLinks).watch();
          // Not awaited, so the deletion does not delay the start.
          void removeDeviceFiles();
        }),
      ]
    : [],
};
