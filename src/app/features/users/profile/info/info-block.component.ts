/*
 * Shows a titled card whose body is a definition list built from label and value pairs handed in
 * by the parent. The rows pass through one computed filter before they reach the template, and the
 * same filtered list decides whether the fallback text appears.
 */
import { Component, computed, input } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { MatTooltip } from '@angular/material/tooltip';
import { TranslatePipe } from '@ngx-translate/core';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { ContactTextComponent } from '@shared/text/contact-text.component';
import { LabelPipe } from '@shared/text/label.pipe';

/**
 * A tuple, so position carries the meaning. A row without the third item is printed as text; with
 * 'contact' its value goes to the contact text component.
 */
export type InfoRow = [label: string, value: string | number | null | undefined, kind?: 'contact'];

/** A card of labelled values, with a link to the form that changes them. */
@Component({
  selector: 'app-info-block',
  imports: [AppLinkDirective, ContactTextComponent, LabelPipe, MatIconButton, MatTooltip, TranslatePipe],
  template: `
    <section class="card">
      <div class="line">
        <h2 class="grow">{{ heading() }}</h2>
        @if (editLink()) {
          @let text = editText() | translate;
          <a
            matIconButton
            [appLink]="editLink() + '?back=true'"
            [matTooltip]="text"
            [attr.aria-label]="text | label: heading()"
            ><i class="fas fa-pen" aria-hidden="true"></i
          ></a>
        }
      </div>
      <dl>
        @for (row of known(); track row[0]) {
          <dt>{{ row[0] }}</dt>
          <dd>
            @if (row[2] === 'contact') {
              <app-contact-text [text]="row[1]" />
            } @else {
              {{ row[1] }}
            }
          </dd>
        }
      </dl>
      @if (!known().length) {
        <p class="soft">{{ 'module.competition.no_data_to_show' | translate }}</p>
      }
    </section>
  `,
  styleUrl: '../../person/person.scss',
})
export class InfoBlockComponent {
  readonly heading = input.required<string>();
  /**
   * Rows keep their order. Those with null, undefined or an empty text drop out, while a numeric 0
   * is still shown.
   */
  readonly rows = input.required<InfoRow[]>();
  /**
   * The empty default leaves the pencil link out. The template appends '?back=true', so pass a
   * path that has no query of its own.
   */
  readonly editLink = input('');
  readonly editText = input('global.common.edit');

  /** A label without a value says nothing. */
  protected readonly known = computed(() => this.rows().filter(([, value]) => value || value === 0));
}
