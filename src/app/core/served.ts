import { afterNextRender, inject } from '@angular/core';
import type { ResourceRef } from '@angular/core';
import { Router } from '@angular/router';
import { AuthService } from './services/auth.service';
import { ClubsService } from './services/clubs.service';

/**
 * Options for a resource of a public page. The browser starts with the value that the rendering server had, and so keeps
 * the page as it was drawn. The value may depend on the URL only, and the name must be unique on the page.
 */
export function served(name: string) {
  const [address] = inject(Router).url.split('#');
  return {
    id: `${name} ${inject(ClubsService).getClubId()} ${address}`,
    equal: (a: unknown, b: unknown) => JSON.stringify(a) === JSON.stringify(b),
  };
}

/**
 * The server renders every page for a visitor. For a signed-in person, who may see more, this loads the served values
 * again behind what is shown. Call it in a constructor.
 */
export function refreshForMember(...resources: ResourceRef<unknown>[]): void {
  if (!inject(AuthService).isLoggedIn()) return;
  // What the server has not answered is still loading then.
  afterNextRender(() => {
    for (const resource of resources) if (resource.status() === 'resolved') resource.reload();
  });
}
