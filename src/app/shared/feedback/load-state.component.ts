import { Component, computed, input } from '@angular/core';
import { errorStatus } from '@core/requests/api-error';
import { LoadFailedComponent } from './load-failed.component';
import { SpinnerComponent } from './spinner.component';

/** The part of a resource that tells how its loading goes. */
export interface Loadable {
  isLoading(): boolean;
  error(): unknown;
  reload(): unknown;
  /** Whether it has failed because the record exists no more. If missing, a 404 says so. */
  isGone?(): boolean;
}

/**
 * Shows a spinner while a resource loads, "try again" when it has failed, and otherwise nothing. Use it in the `@else`
 * branch of `@if (resource.hasValue())`. Of several resources, "try again" reloads only those that failed. If somebody has
 * deleted the record, it says so instead.
 */
@Component({
  selector: 'app-load-state',
  imports: [LoadFailedComponent, SpinnerComponent],
  template: `
    @if (isLoading()) {
      <app-spinner [size]="size()" />
    } @else if (failed().length) {
      <app-load-failed [isGone]="isGone()" (retry)="retry()" />
    }
  `,
  styles: `
    :host {
      display: block;
    }
  `,
})
export class LoadStateComponent {
  readonly of = input.required<Loadable | readonly Loadable[]>();
  readonly size = input<'large' | 'small'>('large');

  private readonly resources = computed(() => [this.of()].flat());
  protected readonly isLoading = computed(() => this.resources().some((resource) => resource.isLoading()));
  protected readonly failed = computed(() => this.resources().filter((resource) => resource.error()));

  protected readonly isGone = computed(() =>
    this.failed().some((resource) => resource.isGone?.() ?? errorStatus(resource.error()) === 404),
  );

  protected retry(): void {
    for (const resource of this.failed()) resource.reload();
  }
}
