import { NgTemplateOutlet } from '@angular/common';
import { Component, contentChild, input, linkedSignal, model } from '@angular/core';
import type { TemplateRef } from '@angular/core';

/**
 * A panel whose content, `<ng-template #body>`, is built when it is first opened. Other content stands in its header
 * beside the fold button, not inside it, so that pressing it does not fold the panel.
 */
@Component({
  selector: 'app-fold-panel',
  imports: [NgTemplateOutlet],
  template: `
    @let isShown = open() && !disabled();
    <div class="head">
      <ng-content select="app-drag-handle" />
      <button type="button" [disabled]="disabled()" [attr.aria-expanded]="isShown" (click)="open.set(!open())">
        <i class="fas fa-chevron-right" aria-hidden="true"></i>
        <span>{{ heading() }}</span>
      </button>
      <ng-content />
    </div>
    <ng-content select="app-alerts" />
    @if (isBuilt()) {
      <div class="body" [hidden]="!isShown"><ng-container [ngTemplateOutlet]="body()" /></div>
    }
  `,
  styleUrl: './fold-panel.component.scss',
  host: { role: 'group', '[attr.aria-label]': 'heading()' },
})
export class FoldPanelComponent {
  readonly heading = input.required<string>();
  readonly open = model(false);
  readonly disabled = input(false);

  protected readonly body = contentChild.required<TemplateRef<unknown>>('body', { descendants: false });
  protected readonly isBuilt = linkedSignal<boolean, boolean>({
    source: this.open,
    computation: (open, previous) => open || !!previous?.value,
  });
}
