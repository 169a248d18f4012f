import { BaseRouteReuseStrategy } from '@angular/router';
import type { ActivatedRouteSnapshot } from '@angular/router';

/** A screen stays only for the same record: from team 12 to team 14, or from /es to /en, it opens anew. */
export class EqualParametersReuseStrategy extends BaseRouteReuseStrategy {
  override shouldReuseRoute(future: ActivatedRouteSnapshot, current: ActivatedRouteSnapshot): boolean {
    return super.shouldReuseRoute(future, current) && JSON.stringify(future.params) === JSON.stringify(current.params);
  }
}
