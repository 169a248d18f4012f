import { Component, computed, inject, input } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { GlobalVars } from '@globals/globals.variable';

/** A bar at the bottom of a form, with its submit button. */
@Component({
  selector: 'app-submit-bottom-button',
  imports: [MatButton],
  template: `
    <div id="bottom-button" [class]="barClass()">
      <button matButton="filled" type="submit" [disabled]="disabled()">{{ title() }}</button>
    </div>
  `,
  styles: `
    div {
      display: flex;
      justify-content: center;
      padding: var(--space-3) var(--space-4);
    }

    button {
      min-width: min(100%, 280px);
    }
  `,
})
export class SubmitBottomButtonComponent {
  private readonly globalVars = inject(GlobalVars);

  readonly title = input.required<string>();
  readonly bgClass = input<string>();
  /** Set while the form is being submitted. */
  readonly disabled = input(false);

  protected readonly barClass = computed(() => this.bgClass() || this.globalVars.formBottomButton.bgClass);
}
