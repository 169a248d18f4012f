import {
  ApplicationRef,
  createComponent,
  DestroyRef,
  EnvironmentInjector,
  inputBinding,
  outputBinding,
  signal,
} from '@angular/core';
import type { Injector } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type Quill from 'quill';
import type { Delta, EmitterSource, Parchment, Range } from 'quill';
import type Clipboard from 'quill/modules/clipboard';
import type { Message } from '@core/requests/api-error';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { cleanHtml, isVideoFrame } from '../clean-html';
import { escapeHtml } from '../escape-html';
import { fitTables, keepTabs } from './editor-html';
import { cellBreak } from './toolbars';
import { appConfig } from '../../../../assets/config/appConfig';

/** The attributes that an embedded image or video may have besides its source. */
const look = ['alt', 'height', 'width', 'style', 'class'];

type EmbedKind = new (...parts: never[]) => { domNode: HTMLElement };

/** Extends Quill's image and video embeds, which would otherwise lose their alignment and percentage sizes. */
function keepingLook<Kind extends EmbedKind>(kind: Kind): Kind {
  // @ts-expect-error: a mixin, which takes whatever its base takes
  return class extends kind {
    static formats(node: HTMLElement): Record<string, string | null> {
      return Object.fromEntries(
        look.filter((name) => node.hasAttribute(name)).map((name) => [name, node.getAttribute(name)]),
      );
    }

    format(name: string, value: string): void {
      if (look.includes(name) && value) this.domNode.setAttribute(name, value);
      else this.domNode.removeAttribute(name);
    }
  };
}

function keepingCells(kind: typeof Clipboard, NewDelta: typeof Delta): typeof Clipboard {
  let rows = 0;
  return class extends kind {
    constructor(...parts: ConstructorParameters<typeof Clipboard>) {
      super(...parts);
      this.addMatcher('td br', () => new NewDelta().insert({ [cellBreak]: true }));
      // The editor numbers the rows of each table from 1, and joins neighbours of one number.
      this.addMatcher('tr', (_row, cells) =>
        cells.compose(new NewDelta().retain(cells.length(), { table: `row-${++rows}` })),
      );
    }

    override normalizeHTML(page: Document): void {
      super.normalizeHTML(page);
      // These keep their styles, with which they could cover the application, and a frame could show a false sign-in.
      for (const embed of page.querySelectorAll('img, iframe')) embed.outerHTML = cleanHtml(embed.outerHTML);
      fitTables(page.body);
    }

    /** What is pasted into a cell stays there. Only a paste has the formats of its place. */
    override convert({ html, text = '' }: { html?: string; text?: string }, formats?: Record<string, unknown>): Delta {
      if (formats?.['table']) {
        const content = html
          ? new DOMParser().parseFromString(html, 'text/html').body.innerHTML
          : escapeHtml(text).replace(/\r?\n/g, '<br>');
        return super.convert({ html: `<table><tr><td>${content}</td></tr></table>` }, formats);
      }
      const pasted = super.convert({ html, text }, formats);
      return formats && this.goesOn(pasted) ? new NewDelta().insert('\n', formats).concat(pasted) : pasted;
    }

    /** Selected cells are emptied first, because the editor would remove them. */
    override onPaste(range: Range, content: { text?: string; html?: string }): void {
      const { index, length } = range;
      const isInTable = length > 0 && this.quill.getFormat(index)['table'];
      if (isInTable) this.quill.deleteText(range, 'user');
      super.onPaste(isInTable ? { index, length: 0 } : range, content);
    }

    /** Returns whether a pasted table would take in the text before it, or become a part of the table there. */
    private goesOn({ ops }: Delta): boolean {
      const firstEnd = ops.find(({ insert }) => typeof insert === 'string' && insert.includes('\n'));
      const index = this.quill.getSelection()?.index;
      if (!firstEnd?.attributes?.['table'] || !index) return false;
      return this.quill.getLine(index)[1] > 0 || !!this.quill.getFormat(index - 1)['table'];
    }
  };
}

type LineKind = new (...parts: never[]) => { format(name: string, value: unknown): void };

/** A cell that became a heading or a list would leave its row, and the cells after it their columns. */
function keepingPlace<Kind extends LineKind>(kind: Kind): Kind {
  // @ts-expect-error: a mixin, which takes whatever its base takes
  return class extends kind {
    override format(name: string, value: unknown): void {
      if (!['blockquote', 'header', 'list'].includes(name)) super.format(name, value);
    }
  };
}

type ListKind = new (...parts: never[]) => Parchment.BlockBlot;

/** A line that leaves its list also leaves the list's first number, which would begin the next list. */
function keepingFirstNumber<Kind extends ListKind>(kind: Kind): Kind {
  // @ts-expect-error: a mixin, which takes whatever its base takes
  return class extends kind {
    static register(): void {
      // The items' list is registered already.
    }

    override replaceWith(name: string | Parchment.Blot, value?: unknown): Parchment.Blot {
      this.format('start', '');
      return super.replaceWith(name, value);
    }
  };
}

/** The first number of a list. All its items have it, because any of them may become the first one. */
function firstNumber({ Attributor, Scope }: typeof Parchment): Parchment.Attributor {
  return new (class extends Attributor {
    override add(item: HTMLElement, start: string): boolean {
      item.style.setProperty('--before', String(Number(start) - 1));
      return super.add(item, start);
    }
  })('start', 'start', { scope: Scope.BLOCK });
}

/** Guards what the editor would take apart or join when people change a selection or insert a video. */
function keepingLines(kind: typeof Quill, NewDelta: typeof Delta): typeof Quill {
  return class extends kind {
    constructor(...parts: ConstructorParameters<typeof Quill>) {
      super(...parts);
      // A triple click also selects the end of the line, so what is typed would join the next line.
      this.root.addEventListener('click', ({ detail }) => {
        const { index, length } = this.getSelection() ?? { index: 0, length: 0 };
        if (detail === 3 && this.getText(index, length).endsWith('\n')) this.setSelection(index, length - 1);
      });
    }

    /** Cells that are selected together become empty, so that the others stay in their columns. */
    override deleteText(range: Range | number, ...more: unknown[]): Delta {
      if (typeof range === 'number' || !this.isWithinTable(range)) {
        return super.deleteText(range as number, ...(more as [number]));
      }
      const change = new NewDelta().retain(range.index);
      for (const { insert, attributes } of this.getContents(range.index, range.length).ops) {
        const length = typeof insert === 'string' ? insert.length : 1;
        if (attributes?.['table']) change.retain(length);
        else change.delete(length);
      }
      return this.updateContents(change, 'user');
    }

    /** A video is a line of its own, so it stands above the table whose cell was chosen for it. */
    override insertEmbed(index: number, name: string, ...more: [unknown, EmitterSource?]): Delta {
      const table = name === 'video' && this.getLine(index)[0]?.domNode.closest('table');
      return super.insertEmbed(table ? this.getIndex(kind.find(table) as Parchment.Blot) : index, name, ...more);
    }

    private isWithinTable({ index, length }: Range): boolean {
      return [this.getFormat(index, length), this.getFormat(index + length)].every((formats) => formats['table']);
    }
  };
}

let loading: Promise<typeof Quill> | undefined;

/** Loads the editor, its image resize module and its style sheet on first use. */
export function loadQuill(): Promise<typeof Quill> {
  loading ??= load().catch((error) => {
    loading = undefined;
    throw error;
  });
  return loading;
}

async function load(): Promise<typeof Quill> {
  addStyleSheet();
  const [{ default: editor }, { default: resize }] = await Promise.all([import('quill'), import('quill-resize-image')]);
  const parchment = editor.import('parchment');
  const embed = parchment.EmbedBlot;
  const line = editor.import('blots/block/embed') as typeof embed;
  editor.register(
    {
      'modules/clipboard': keepingCells(editor.import('modules/clipboard') as typeof Clipboard, editor.import('delta')),
      'modules/imageResize': resize,
      [`formats/${cellBreak}`]: class extends embed {
        static override blotName = cellBreak;
        static override className = `ql-${cellBreak}`;
        static override tagName = 'BR';
      },
      'formats/list': keepingFirstNumber(editor.import('formats/list') as ListKind),
      'formats/start': firstNumber(parchment),
      'formats/rule': class extends line {
        static override blotName = 'rule';
        static override tagName = 'HR';
      },
      'formats/table': keepingPlace(editor.import('formats/table') as LineKind),
      'formats/image': keepingLook(editor.import('formats/image') as EmbedKind),
      'formats/video': keepingLook(editor.import('formats/video') as EmbedKind),
    } as never,
    true,
  );
  // A link without a scheme takes the page's, and the iPhone application has one of its own, which the editor refuses.
  const { PROTOCOL_WHITELIST: schemes } = editor.import('formats/link') as { PROTOCOL_WHITELIST: string[] };
  schemes.push(window.location.protocol.slice(0, -1));
  Object.assign(editor.import('ui/icons') as object, { file: '<i class="fas fa-paperclip"></i>' });
  return keepingLines(editor, editor.import('delta'));
}

function addStyleSheet(): void {
  const sheet = document.createElement('link');
  sheet.rel = 'stylesheet';
  sheet.href = `rich-text.css?v=${appConfig.APP_VERSION}`;
  document.head.append(sheet);
}

/** The editor names its buttons in English, and leaves its drop-down lists without a name. */
const toolNames = {
  '.ql-bold': 'global.editor.bold',
  '.ql-italic': 'global.editor.italic',
  '.ql-underline': 'global.editor.underline',
  '.ql-blockquote': 'global.editor.quote',
  '.ql-list[value=ordered]': 'global.editor.numbered_list',
  '.ql-list[value=bullet]': 'global.editor.bulleted_list',
  '.ql-link': 'global.button.add_link',
  '.ql-clean': 'global.editor.clear',
  '.ql-script[value=sub]': 'global.editor.subscript',
  '.ql-script[value=super]': 'global.editor.superscript',
  '.ql-indent[value="-1"]': 'global.editor.outdent',
  '.ql-indent[value="+1"]': 'global.editor.indent',
  '.ql-image': 'global.button.add_image',
  '.ql-video': 'global.common.video',
  '.ql-file': 'global.editor.attach',
  '.ql-header .ql-picker-label': 'global.placeholder.title',
  '.ql-color .ql-picker-label': 'global.editor.text_colour',
  '.ql-background .ql-picker-label': 'global.editor.background',
  '.ql-align .ql-picker-label': 'global.editor.alignment',
};

/** The colours of the editor's palette, in its order. Each further row repeats them in another shade. */
const hues = ['black', 'red', 'orange', 'yellow', 'green', 'blue', 'purple'];
const greys = ['black', 'white'];
const alignments = ['global.common.left', 'global.editor.centred', 'global.common.right', 'global.editor.justified'];

/** Names the options of the toolbar's lists, which are English in the editor's style sheet, or only drawn. */
function nameOptions(toolbar: Element, text: (key: string) => string): void {
  const optionsOf = (list: string) => [...toolbar.querySelectorAll(`.ql-${list} .ql-picker-item`)];
  for (const size of toolbar.querySelectorAll<HTMLElement>('.ql-header :is(.ql-picker-label, .ql-picker-item)')) {
    const { value } = size.dataset;
    size.dataset['label'] = value ? `${text('global.editor.heading')} ${value}` : text('global.editor.normal');
  }
  for (const [i, option] of optionsOf('align').entries()) option.setAttribute('aria-label', text(alignments[i]));
  for (const list of ['color', 'background']) {
    const shades: Record<string, number> = {};
    for (const [i, option] of optionsOf(list).entries()) {
      const hue = i % hues.length ? hues[i % hues.length] : (greys[i / hues.length] ?? 'grey');
      shades[hue] = (shades[hue] ?? 0) + 1;
      const shade = shades[hue] > 1 ? ` ${shades[hue]}` : '';
      option.setAttribute('aria-label', text(`global.editor.colours.${hue}`) + shade);
    }
  }
}

/**
 * Pictures that only the writer's own device can show, as a word processor or a mail program pastes them. They have lost
 * their address by now.
 */
const ownPictures = 'img:not([src])';

const mergedCells = 'td:is([colspan]:not([colspan="1"]), [rowspan]:not([rowspan="1"]))';

/** The limit in bytes of a picture that is stored within the text. */
export const maxPictureSize = 1_000_000;

/**
 * Says what the editor cannot hold of a text at once, instead of losing it at the save. The notice stands in the editor,
 * because the page alert would lie over the buttons of its dialog.
 */
export function tellLosses(quill: Quill, injector: Injector): void {
  const { clipboard, container, uploader } = quill;
  const message = signal<Message>('');
  const notice = createComponent(AlertsComponent, {
    environmentInjector: injector.get(EnvironmentInjector),
    elementInjector: injector,
    bindings: [
      inputBinding('type', () => 'warning'),
      inputBinding('mensaje', message),
      inputBinding('dismissable', () => true),
      outputBinding('closed', () => {
        message.set('');
        quill.focus();
      }),
    ],
  });
  injector.get(ApplicationRef).attachView(notice.hostView);
  injector.get(DestroyRef).onDestroy(() => notice.destroy());
  container.append(notice.location.nativeElement);
  clipboard.addMatcher(ownPictures, (_picture, content) => {
    message.set('global.editor.pictures_left_out');
    return content.slice(0, 0);
  });
  clipboard.addMatcher(mergedCells, (_cell, content) => {
    message.set('global.editor.cells_split');
    return content;
  });
  const insertEmbed = quill.insertEmbed.bind(quill);
  quill.insertEmbed = (index, name, value, source) => {
    if (name !== 'video') return insertEmbed(index, name, value, source);
    const typed = value as string;
    const player = [typed, typed.replace(/^http:/, 'https:')].find(isVideoFrame);
    message.set(player ? '' : 'global.editor.video_not_shown');
    if (player) return insertEmbed(index, name, player, source);
    // The editor moves on as if the video stood there, so the next one would part the line below.
    queueMicrotask(() => quill.setSelection(index));
    return quill.getContents(index, 0);
  };
  // Pictures that are pasted or dropped become a part of the text, like those of the toolbar.
  const upload = uploader.upload.bind(uploader);
  uploader.upload = (range, files) => {
    const [tooLarge] = [...files].filter(({ size }) => size >= maxPictureSize);
    // A picture is added to selected cells, because the editor would remove them.
    const length = quill.getFormat(range.index)['table'] ? 0 : range.length;
    if (!tooLarge) return upload({ index: range.index, length }, files);
    const [actualSize, maxSize] = [tooLarge.size, maxPictureSize].map((size) => Math.ceil(size / 1_000_000));
    message.set({ text: 'module.shared.files_import.size_error', values: { actualSize, maxSize } });
  };
}

/** Replaces the editor's content. Below a table, a rule or a video that ends it, a line is left to go on writing. */
export function showHtml(quill: Quill, html: string): void {
  const text = quill.clipboard.convert({ html });
  const { insert, attributes } = text.ops.at(-1) ?? {};
  const isEmbed = typeof insert === 'object' && ('rule' in insert || 'video' in insert);
  if (isEmbed || attributes?.['table']) text.insert('\n');
  quill.setContents(text, 'silent');
  keepTabs(quill.root, html);
  // Otherwise "undo" would empty the editor.
  quill.history.clear();
}

/** Sets the editor's accessible name, and translates its toolbar and its link tooltip. */
export function localize({ root, container }: Quill, injector: Injector, name: string): void {
  const translate = injector.get(TranslateService);
  root.setAttribute('role', 'textbox');
  root.setAttribute('aria-multiline', 'true');
  root.setAttribute('aria-label', name);
  const text = (key: string): string => translate.instant(key);
  const toolbar = container.parentElement?.querySelector('.ql-toolbar');
  for (const [selector, key] of Object.entries(toolNames)) {
    toolbar?.querySelector(selector)?.setAttribute('aria-label', text(key));
  }
  if (toolbar) nameOptions(toolbar, text);
  const address = container.querySelector('.ql-tooltip input');
  address?.setAttribute('aria-label', text('global.button.add_link'));
  for (const kind of ['link', 'video']) address?.setAttribute(`data-${kind}`, 'https://');
  for (const [property, key] of Object.entries({
    '--rich-text-link': 'global.button.add_link',
    '--rich-text-save': 'global.button.save',
    '--rich-text-edit': 'global.common.edit',
    '--rich-text-remove': 'global.common.remove',
  })) {
    container.style.setProperty(property, JSON.stringify(text(key)));
  }
}
