import type { FileText, Html, Id, Instant } from './base';
import type { SponsorsConfig } from './clubs';
import type { UserRecord } from './users';

export type ContentPageRecord = {
  id: Id;
  title: { rendered: Html };
  content: { rendered: Html };
  date: Instant;
  status: 'publish' | 'draft' | string;
  /** A page may have no language. */
  meta: { languageId: Id[] | null; pageMasterId: Id[] };
  relatedPages: ContentPageRecord[] | null;
};
export type NativePage = {
  ID: number;
  post_title: string;
  post_content: Html;
  post_status: string;
  meta: { pageMasterId: Id[] };
  link: string;
};
export type ContentMenuItem = {
  ID: number;
  title: string;
  url: string;
  description: string;
  object: 'page' | 'custom' | 'zaldek';
  object_id: string;
  type: 'post_type' | 'custom';
  menu_item_parent: number;
  menu_order: number;
  post_status: 'publish' | 'draft';
};
export type BannerRecord = {
  id: Id;
  name: string;
  url: string;
  position: 'top' | 'left' | 'right';
  visible: boolean;
  order: number;
};
/** The site shows the sponsors until the club hides them. A club that has never saved these settings has none. */
export const readSponsorsConfig = (stored: Partial<SponsorsConfig>): SponsorsConfig => ({
  displayType: stored.displayType ?? 'stack',
  visibility: stored.visibility ?? true,
  showCategory: !!stored.showCategory,
});
export type SponsorCategory = {
  id: Id;
  name: string;
  sectionId: Id | null;
  order: number;
  visibility: boolean;
  children: Sponsor[];
};
export type Sponsor = {
  id: Id;
  name: string;
  url: string;
  img: FileText;
  order: number;
  visibility: boolean;
  deleteable: boolean;
};
/** A message sent to the club. `status` is true once it has been read. */
export type ClubMessage = {
  id: Id;
  firstName: string;
  email: string;
  phone?: number;
  title: string;
  description: string;
  dataProtection: object;
  createdAt: Instant;
  status: boolean;
};
/** A notification that the club has sent. `data` is a JSON text. */
export type SentNotification = {
  id: Id;
  channels: ('MAIL' | 'PUSH')[];
  type: 'MSG' | 'PUB' | 'ALL';
  remitter: UserRecord;
  data: string;
  createdAt: Instant;
  numUsersMail: number;
  numUsersPush: number;
  users: Id[];
  mailUsers: Id[];
  pushUsers: Id[];
  read: Id[];
};
export type InAppNotificationRecord = {
  notification: {
    id: Id;
    notificationType: 'NTF' | 'TSK';
    schemaType: string;
    parameters: Partial<Record<'trainingId' | 'teamId' | 'gameId' | 'eventDate' | 'date' | 'teamName', string>>;
    taskResource: string;
    date: Instant;
    url: string | null;
  };
  read: boolean;
  interacted: boolean;
  done: boolean;
};
/** An entry of the site menu, which the client builds and stores on the device. */
export type TopMenuEntry = {
  title: string;
  url: string;
  description: string;
  object: string;
  object_id: string;
  type: string;
  id: number;
  item: ContentMenuItem;
  show: boolean;
  internal?: boolean;
  children: TopMenuEntry[];
};
