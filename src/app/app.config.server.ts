import { _IdGenerator, LiveAnnouncer } from '@angular/cdk/a11y';
import { LocationStrategy } from '@angular/common';
import { HttpBackend } from '@angular/common/http';
import { mergeApplicationConfig, TransferState } from '@angular/core';
import { provideServerRendering, withRoutes } from '@angular/ssr';
import { IdsOfPage } from '../server/ids-of-page';
import { NodeHttpBackend } from '../server/node-http-backend';
import { OrderedTransferState } from '../server/ordered-transfer-state';
import { provideQuickRedirects, RequestedLocation } from '../server/redirects';
import { provideRepeatablePage } from '../server/repeatable-page';
import { appConfig } from './app.config';
import { serverRoutes } from './app.routes.server';

export const serverConfig = mergeApplicationConfig(appConfig, {
  providers: [
    provideServerRendering(withRoutes(serverRoutes)),
    { provide: HttpBackend, useClass: NodeHttpBackend },
    provideRepeatablePage(),
    { provide: LocationStrategy, useClass: RequestedLocation },
    provideQuickRedirects(),
    { provide: _IdGenerator, useClass: IdsOfPage },
    // The announcer would add an element with a number that grows from one visitor to the next.
    { provide: LiveAnnouncer, useValue: { announce: () => Promise.resolve(), clear: () => undefined } },
    { provide: TransferState, useClass: OrderedTransferState },
  ],
});
