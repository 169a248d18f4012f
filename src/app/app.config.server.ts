import { HttpBackend } from '@angular/common/http';
import { mergeApplicationConfig, TransferState } from '@angular/core';
import { provideServerRendering, withRoutes } from '@angular/ssr';
import { NodeHttpBackend } from '../server/node-http-backend';
import { OrderedTransferState } from '../server/ordered-transfer-state';
import { appConfig } from './app.config';
import { serverRoutes } from './app.routes.server';

export const serverConfig = mergeApplicationConfig(appConfig, {
  providers: [
    provideServerRendering(withRoutes(serverRoutes)),
    { provide: HttpBackend, useClass: NodeHttpBackend },
    { provide: TransferState, useClass: OrderedTransferState },
  ],
});
