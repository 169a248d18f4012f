import { inject, Injectable, Injector } from '@angular/core';
import type { Type } from '@angular/core';
import type { ActivatedRouteSnapshot, CanActivate, GuardResult, RouterStateSnapshot } from '@angular/router';
import { firstValueFrom, isObservable } from 'rxjs';

/** Runs the guards that the route's data lists, one after another, and stops at the first refusal. */
@Injectable({ providedIn: 'root' })
export class SequentialGuard implements CanActivate {
  private readonly injector = inject(Injector);

  async canActivate(route: ActivatedRouteSnapshot, state: RouterStateSnapshot): Promise<GuardResult> {
    for (const guard of (route.data['guards'] ?? []) as Type<CanActivate>[]) {
      const answer = this.injector.get(guard).canActivate(route, state);
      const result = await (isObservable(answer) ? firstValueFrom(answer) : answer);
      if (result !== true) return result;
    }
    return true;
  }
}
