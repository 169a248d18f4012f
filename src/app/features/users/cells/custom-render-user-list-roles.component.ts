import { Component, computed, inject, input } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { badgesOf, entriesOf } from './cell-texts';

@Component({
  selector: 'app-user-roles-cell',
  template: `
    @for (badge of badges(); track badge.code) {
      <abbr [class]="badge.look" [title]="badge.name">{{ badge.text }}</abbr>
    }
  `,
  styles: `
    :host {
      display: inline-flex;
      gap: 3px;
    }

    abbr {
      min-width: 26px;
      padding: 2px 5px;
      border-radius: var(--radius-s);
      background: color-mix(in srgb, currentcolor 11%, var(--surface));
      font-size: var(--text-s);
      font-weight: 600;
      text-align: center;
      text-decoration: none;
    }

    .player {
      color: #1d5aa6;
    }

    .coach {
      color: #0e6549;
    }

    .tutor {
      color: #6b3fa0;
    }

    .editor {
      color: #855000;
    }

    .administrator {
      color: #a3234e;
    }

    .accountant {
      color: #3f4a5a;
    }
  `,
})
export class CustomRenderUserListRolesComponent {
  private readonly translate = inject(TranslateService);

  readonly value = input<unknown>();
  protected readonly badges = computed(() =>
    badgesOf(entriesOf(this.value()), (code) => this.translate.instant(`global.roles.${code}`)),
  );
}
