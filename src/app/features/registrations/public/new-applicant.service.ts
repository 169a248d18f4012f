import { Injectable } from '@angular/core';
import type { ApplicantData } from '@core/records';

const key = 'signUpApplicant';

/**
 * Keeps what a new applicant typed on the first page. It stays in this tab, so a reload keeps it and a copied link or a
 * page view never carries it. Where the browser refuses storage, it lasts until the next reload.
 */
@Injectable({ providedIn: 'root' })
export class NewApplicant {
  private held: ApplicantData | null = null;

  get(): ApplicantData | null {
    try {
      return (this.held ??= JSON.parse(sessionStorage.getItem(key) ?? 'null'));
    } catch {
      return this.held;
    }
  }

  set(userData: ApplicantData | null): void {
    this.held = userData;
    try {
      if (userData) sessionStorage.setItem(key, JSON.stringify(userData));
      else sessionStorage.removeItem(key);
    } catch {
      // The copy in memory serves.
    }
  }
}
