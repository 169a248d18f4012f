import { StorageKey } from '@core/services/device-storage.service';
import type { DeviceStorage } from '@core/services/device-storage.service';
import type { TableConfigPrototype } from './table-settings';

/** Returns the settings with the columns that the person saved in the column chooser, if there are any. */
export function withStoredColumns<Row extends object>(
  settings: TableConfigPrototype<Row>,
  storage: Pick<DeviceStorage, 'get'>,
): TableConfigPrototype<Row> {
  const { title = '', columns, columnsVisible, buttonsDesktop = [], buttonsMobile = [] } = settings;
  // Unrelated tables share titles such as "users", and one without a chooser could not get its columns back.
  const hasChooser = [...buttonsDesktop, ...buttonsMobile].some(({ type }) => type === 'configuration');
  const stored = hasChooser && storage.get<string[]>(StorageKey.tableColumns + title);
  if (!Array.isArray(stored)) return settings;
  // The chooser cannot switch on a column without a `configTitle`, such as the row menu.
  const fixed = (columnsVisible ?? Object.keys(columns)).filter(
    (key) => !columns[key]?.configTitle && !stored.includes(key),
  );
  return { ...settings, columnsVisible: [...new Set([...fixed, ...stored, ...(settings.columnsRequired ?? [])])] };
}
