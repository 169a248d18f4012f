import { inject, Injectable, Injector } from '@angular/core';
import type { Type } from '@angular/core';
import type { ActivatedRouteSnapshot, CanActivate, GuardResult, RouterStateSnapshot } from '@angular/router';
import { firstValueFrom, isObservable } from 'rxjs';

/** A guard whose request does not depend on the guards before it, and that anybody may send. */
export interface StartsEarly {
  /** Sends the request, and returns the function that awaits and applies its response when it is the guard's turn. */
  start(route: ActivatedRouteSnapshot): () => Promise<GuardResult>;
}

/** Runs the guards that the route's data lists, one after another, and stops at the first refusal. */
@Injectable({ providedIn: 'root' })
export class SequentialGuard implements CanActivate {
  private readonly injector = inject(Injector);

  async canActivate(route: ActivatedRouteSnapshot, state: RouterStateSnapshot): Promise<GuardResult> {
    const guards = ((route.data['guards'] ?? []) as Type<CanActivate & Partial<StartsEarly>>[]).map((type) => {
      const guard = this.injector.get(type);
      return guard.start?.(route) ?? (() => guard.canActivate(route, state));
    });
    for (const run of guards) {
      const answer = run();
      const result = await (isObservable(answer) ? firstValueFrom(answer) : answer);
      if (result !== true) return result;
    }
    return true;
  }
}
