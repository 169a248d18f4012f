import { REQUEST } from '@angular/core';
import { bootstrapApplication } from '@angular/platform-browser';
import type { BootstrapContext } from '@angular/platform-browser';
import { serverConfig } from './app/app.config.server';
import { AppComponent } from './app/core/start/app.component';
import { LanguageRedirectComponent } from './app/core/start/language-redirect.component';

export default function bootstrap(context: BootstrapContext) {
  const request = context.platformRef.injector.get(REQUEST, null);
  const isBareAddress = !!request && new URL(request.url).pathname === '/';
  return bootstrapApplication(isBareAddress ? LanguageRedirectComponent : AppComponent, serverConfig, context);
}
