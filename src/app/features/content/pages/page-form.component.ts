import {
  afterRenderEffect,
  Component,
  computed,
  DOCUMENT,
  inject,
  Injector,
  input,
  resource,
  signal,
  untracked,
} from '@angular/core';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { firstValueFrom, map } from 'rxjs';
import type { Observable } from 'rxjs';
import { ApiWordpressService } from '@communications/api-wordpress.service';
import { outcomeAt } from '@core/requests/api-error';
import type { Id } from '@core/records';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { requiredText } from '@shared/forms/controls';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { FormFields } from '@shared/forms/form-fields';
import { goOn } from '@shared/forms/go-on';
import { recordEditor } from '@shared/forms/record-editor';
import { submission } from '@shared/forms/submission';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import type { PageEditor } from '@shared/text/rich-text/page-editor';
import { getQuillPageToolbar } from '@shared/text/rich-text/page-toolbar';
import { decodeHTML } from '@shared/text/decode-html';
import { isBuilderPage } from '../content-page';
import { pagesList } from './page-row';
import { setPagesShown, statusOf, versionsToFollow } from './page-versions';

export interface PageFields {
  title: string;
  status: string;
  /** The content of a page-builder page may change only on the content site. */
  content: string;
}

/** The form of a new or a stored page. Projected fields follow the title. Saving returns to the list. */
@Component({
  selector: 'app-page-form',
  imports: [
    AlertsComponent,
    AppLinkDirective,
    FormActionsComponent,
    FormFields,
    LoadStateComponent,
    MatButton,
    MatSlideToggle,
  ],
  templateUrl: './page-form.component.html',
  styles: `
    .editor {
      margin: var(--space-4) 0;
    }

    .editor ::ng-deep .ql-editor {
      min-height: 320px;
    }
  `,
})
export class PageFormComponent {
  private readonly apiWordpressService = inject(ApiWordpressService);
  private readonly document = inject(DOCUMENT);
  private readonly injector = inject(Injector);

  /** The stored page to edit. */
  readonly pageId = input<Id>();
  readonly verb = input.required<string>();
  /** Sends a new page. */
  readonly create = input<(fields: PageFields) => Observable<unknown>>();
  /** The page that the new one translates. Until the user decides otherwise, visitors see both or neither. */
  readonly originalId = input<Id | null>(null);

  protected readonly pagesList = pagesList;
  protected readonly form = new FormGroup({
    title: requiredText(),
    /** Null for a status that the switch cannot show, such as "private": saving must not change it unasked. */
    visible: new FormControl<boolean | null>(true, Validators.required),
  });
  /** The text as it is stored, which may have markup that the editor drops, such as merged cells. */
  private readonly storedText = signal('');
  readonly page = recordEditor('page', {
    load: () => {
      const id = this.pageId() ?? this.originalId();
      return id ? this.read(id) : null;
    },
    form: {
      getRawValue: () => ({
        ...this.form.getRawValue(),
        content: this.hasNewText() ? this.editor()!.html : this.storedText(),
      }),
      patchValue: ({ content, ...fields }) => {
        this.form.patchValue(fields);
        if (content !== undefined) this.storedText.set(content);
      },
      control: () => this.form,
    },
    values: ({ title, status, content }) =>
      this.pageId()
        ? { title, visible: ['publish', 'draft'].includes(status) ? status === 'publish' : null, content }
        : { title: '', visible: status === 'publish', content: '' },
    labels: { content: 'global.common.description' },
  });
  protected readonly sending = submission(this.form, { isChanged: this.page.isChanged });

  protected readonly isBuilt = computed(() => !!this.pageId() && isBuilderPage(this.page.stored()?.content));
  protected readonly factory = resource({
    params: () => (this.page.isReady() && !this.isBuilt()) || undefined,
    loader: () => getQuillPageToolbar(this.injector),
  });
  protected readonly editor = signal<PageEditor | undefined>(undefined);
  /** The stored text as the editor writes it. */
  private savedHtml = '';

  constructor() {
    afterRenderEffect(() => {
      const create = this.factory.hasValue() ? this.factory.value() : null;
      const text = this.storedText();
      if (create) untracked(() => this.open(create('#quill', text)));
    });
  }

  protected async save(): Promise<void> {
    const [api, id] = [this.apiWordpressService, this.pageId()];
    // The navigation is part of the submission, so a second press cannot create the page again.
    await this.sending.run(
      async () => {
        const { title, visible } = this.form.getRawValue();
        const isShown = !!visible;
        const isTurned = id && isShown !== (this.page.stored()!.status === 'publish');
        const versions = isTurned ? await versionsToFollow(this.injector, { id, title, isShown }) : [];
        await this.page.save(async ({ title, visible, content }, present) => {
          // A status that the switch cannot show, such as "private", must not change unasked.
          const status = visible === null ? present!.status : statusOf(visible);
          if (!id) return void (await firstValueFrom(this.create()!({ title, status, content })));
          const text = isBuilderPage(present!.content) ? {} : { content };
          await setPagesShown(this.injector, versions, isShown);
          await firstValueFrom(api.updatePage(id, { title, status, ...text }));
        });
        await goOn(this.injector, pagesList);
      },
      { 409: 'module.wordpress.already_translated', unanswered: outcomeAt(pagesList) },
    );
  }

  private read(id: Id): Observable<PageFields> {
    return this.apiWordpressService.getPageNative(id).pipe(
      map(({ page }) => ({
        title: decodeHTML(page.post_title, this.document),
        status: page.post_status,
        content: page.post_content,
      })),
    );
  }

  private open(editor: PageEditor): void {
    this.savedHtml = editor.html;
    this.editor.set(editor);
  }

  private hasNewText(): boolean {
    const editor = this.editor();
    return !!editor && editor.html !== this.savedHtml;
  }
}
