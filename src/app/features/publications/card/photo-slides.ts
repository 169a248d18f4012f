import { escapeHtml } from '@shared/text/escape-html';

interface Photo {
  /** The URL of the image at its largest size. */
  large: string;
  title: string;
  /** The page that the image belongs to. */
  link: string;
}

/** Returns the slides for the full-screen viewer, each with its title and a download link. */
export const photoSlides = (photos: readonly Photo[]): { html: string }[] =>
  photos.map(({ large, title, link }) => ({
    html: `
      <img class="image" src="${escapeHtml(large)}" alt="">
      <div class="bottom-actions">
        <div class="publication-info"><a href="${escapeHtml(link)}"><div class="title">${escapeHtml(title)}</div></a></div>
        <div class="gallery-actions">
          <a href="${escapeHtml(large)}" target="_new" download><i class="fas fa-download"></i></a>
        </div>
      </div>`,
  }));
