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
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, map } from 'rxjs';
import type { Observable } from 'rxjs';
import { ApiWordpressService } from '@communications/api-wordpress.service';
import { outcomeAt } from '@core/requests/api-error';
import type { Id } from '@core/records';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { mayReplaceTexts } from '@shared/forms/changes';
import { editedRecord } from '@shared/forms/edited-record';
import { FormFields } from '@shared/forms/form-fields';
import { submission } from '@shared/forms/submission';
import { askBeforeLosing } from '@shared/forms/unsaved-changes';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import type { PageEditor } from '@shared/text/rich-text/page-editor';
import { getQuillPageToolbar } from '@shared/text/rich-text/page-toolbar';
import { notBlank } from '@shared/forms/not-blank';
import { decodeHTML } from '@shared/text/decode-html';
import { isBuilderPage } from '../content-page';
import { checkPageLinks } from '../shared/menu-links';
import { pagesList } from './page-row';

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
    TranslatePipe,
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

  protected readonly pagesList = pagesList;
  protected readonly form = new FormGroup({
    title: new FormControl('', { nonNullable: true, validators: [Validators.required, notBlank] }),
    /** Null for a status that the switch cannot show, such as "private": saving must not change it unasked. */
    visible: new FormControl<boolean | null>(true, Validators.required),
  });
  readonly page = editedRecord('page', {
    load: () => {
      const id = this.pageId();
      return id ? this.read(id) : null;
    },
    fill: ({ title, status }) =>
      this.form.setValue({ title, visible: ['publish', 'draft'].includes(status) ? status === 'publish' : null }),
    body: () => this.fields(),
  });
  protected readonly sending = submission(this.form);

  protected readonly isBuilt = computed(() => isBuilderPage(this.page.stored()?.content));
  protected readonly factory = resource({
    params: () => (this.page.isReady() && !this.isBuilt()) || undefined,
    loader: () => getQuillPageToolbar(this.injector),
  });
  protected readonly editor = signal<PageEditor | undefined>(undefined);
  /** The stored text as the editor writes it, which may lack some of its markup. Null while it is unknown. */
  private savedHtml: string | null = null;

  constructor() {
    afterRenderEffect(() => {
      const create = this.factory.hasValue() ? this.factory.value() : null;
      if (create) untracked(() => this.open(create('#quill', this.page.stored()?.content)));
    });
    // The text is no control of the form.
    askBeforeLosing(() => !this.sending.busy() && this.hasNewText());
  }

  protected async save(): Promise<void> {
    const fields = this.fields();
    const hasNewText = this.hasNewText();
    const id = this.pageId();
    // The navigation is part of the submission, so a second press cannot create the page again.
    await this.sending.run(
      async () => {
        if (id && hasNewText && !(await this.mayReplaceText())) return false;
        const changes = { ...this.page.changes(), ...(hasNewText && { content: fields.content }) };
        // Without a response, either text may be stored, so another try sends the text even if it is the former one.
        if (hasNewText) this.savedHtml = null;
        if (!id) await firstValueFrom(this.create()!(fields));
        else if (Object.keys(changes).length) await firstValueFrom(this.apiWordpressService.updatePage(id, changes));
        // If the list fails to open, this page stays, and has nothing left to lose.
        if (hasNewText) this.savedHtml = fields.content;
        await this.sending.goOn(pagesList);
        if (id && changes.status) void checkPageLinks(this.injector, id, changes.status === 'publish');
        return true;
      },
      { unanswered: outcomeAt(pagesList) },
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

  private async mayReplaceText(): Promise<boolean> {
    return mayReplaceTexts(this.injector, ['content'], this.page.texts(await this.page.present()));
  }

  private fields(): PageFields {
    const { title, visible } = this.form.getRawValue();
    const { status = 'publish', content = '' } = this.page.stored() ?? {};
    return {
      title,
      status: visible === null ? status : visible ? 'publish' : 'draft',
      // The editor drops what it does not know, such as merged cells. A text that nobody has touched must keep them.
      content: this.hasNewText() ? this.editor()!.html : content,
    };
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
