/*
 * Describes the toolbar buttons and the table of the banners screen as plain data. A toolbar
 * button only carries a broadcast key, which the component's press method turns into an action,
 * whereas the entries of a row's menu call the desk directly. The actions on selected rows are
 * told apart by their keys in BannerDesk.runOnSelected.
 */
import { orderButton } from '@shared/ordering/order-toolbar.component';
import { CustomRenderImageItemComponent } from '@shared/zaldek-table/cells/custom-render-image-item.component';
import { menuColumn } from '@shared/zaldek-table/cells/row-menu.component';
import { selectionActions, visibilityRules } from '@shared/zaldek-table/selection-actions';
import type { TableButton, TableConfigPrototype } from '@shared/zaldek-table/table-settings';
import type { BannerDesk, BannerRow } from './banner-desk.service';
import { bannerPositions } from './banner-positions';

/** The controls that every view of the screen offers. */
export const commonButtons = (position: string): TableButton[] => [
  {
    type: 'selector',
    placeholder: 'module.banner.banner_position',
    broadcastKey: 'position',
    options: bannerPositions,
    default: position,
  },
  { type: 'primary', icon: 'fas fa-plus', text: 'module.banner.add_banner', broadcastKey: 'add' },
];

/**
 * The order button is added only here, so it is missing from the common buttons that the ordering
 * view also uses. The menu's move wraps its row in an array to share moveBanners with the
 * selection. For a visible banner the marker expression yields false in place of an icon.
 */
export const tableSettings = (desk: BannerDesk, buttons: TableButton[]): TableConfigPrototype<BannerRow> => ({
  title: 'banners',
  class: 'full-height-padding-zaldek-table',
  noDataMessage: 'banner_not_configured',
  rowClickEvent: true,
  showTotalResults: true,
  paginator: { size: 20, paginatorType: 'vertical', verticalButton: false },
  buttonsDesktop: [orderButton, ...buttons],
  multipleSelect: {
    sections: [
      {
        actions: selectionActions({
          ...visibilityRules(({ visible }: BannerRow) => visible),
          move: null,
          remove: null,
        }),
      },
    ],
  },
  columns: {
    actions: menuColumn<BannerRow>(
      (row) => [
        { text: 'global.common.edit', icon: 'fas fa-pen', run: () => desk.editBanner(row) },
        { text: 'global.common.move', icon: 'fas fa-right-left', run: () => desk.moveBanners([row]) },
        { text: 'global.common.remove', icon: 'far fa-trash-can', danger: true, run: () => desk.remove(row) },
      ],
      ({ visible }) => [!visible && { text: 'global.table.hidden_row', icon: 'fas fa-eye-slash' }],
    ),
    image: { type: 'custom', renderComponent: CustomRenderImageItemComponent },
    name: { title: 'name', sort: true, filter: true },
    url: { title: 'link', class: 'long-text', sort: true, filter: true },
  },
});
