import type { Id, Instant } from './base';

/** A language, such as the code "ES" with the region "ES". */
export type LanguageRecord = { code: string; region: string | null; name: string; active: boolean };
/** A kind of season. `name` and `description` are catalogue keys, and "SAP" is the usual code. */
export type SeasonTypeRecord = { code: string; name: string; description: string };
/** A season, which includes `start` and excludes `end`. */
export type SeasonRecord = { id: Id; title: string; start: Instant; end: Instant };
export type SportRecord = { id: Id; code: string; name: string; competition: boolean };
/**
 * A position of a player (PLA) or of staff (COA). The player code "NO" means none. The staff ids are 42 DEL, 43 DLC, 44
 * ENA, 45 ENP, 46 FTP, 47 MED and 48 PRF.
 */
export type SportPositionRecord = { id: Id; code: string; name?: string };
/** A role. The known ids are ADM 2, COO 4, COA 5, PLA 7, EDI 9, MEM 10 and ACC 11. */
export type Role = { id: Id; code: RoleCode };
export type RoleCode =
  'SDM' | 'ADM' | 'ACC' | 'EDI' | 'COO' | 'COA' | 'PLA' | 'TUT' | 'MEM' | 'SUP' | 'FAN' | 'TFN' | 'SFN';
export type Currency = {
  iso: string;
  symbol: string;
  decimals: number;
  currencyCode: string;
  unitName: string;
  minorUnitName: string;
};
/** A country, region or town. Spain is the country "724". */
export type Place = { id: Id; name: string };
export type PostalCode = { id: Id; code: string };
export type Achievement = {
  id: Id;
  name: string;
  description: string;
  code: string;
  total: number;
  userAchievement: { progress: number; complete: Instant | null } | null;
};
export type PaymentMethodCode = 'TRA' | 'DOM' | 'CAS' | 'STR' | 'RDS' | 'GBT' | 'INT';
