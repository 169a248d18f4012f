import { environment } from '@environments/environment';

/** The kinds of records by the URLs that write them. The first pattern that matches counts. */
const writtenBy = [
  // An export only reads.
  [/\/filter\//, []],
  [/\/(inscription|inscriptions)\/(.*\/)?requests?\b/, ['request', 'person', 'team', 'movement', 'task']],
  [/\/shop\/(buy|payment|[^/]+\/edit)/, ['request', 'movement']],
  [/\/(inscriptions?|inscriptionExample|shop)\b/, ['registration']],
  [/\/request(\/|$)/, ['person', 'task']],
  [/\/teams?\/[^/]+\/training\//, ['training', 'task']],
  [/\/calendar\/config$/, ['training', 'club']],
  [/\/calendar\b/, ['training']],
  // The star shows by itself that somebody follows a team, whose games are then among their own.
  [/\/teams\/[^/]+\/fans$/, ['game', 'person']],
  [/\/teams\/[^/]+\/(players|coaches|coordinators|teamRole)/, ['team', 'person']],
  [/\/mergeTeams$|\/associated_teams/, ['competition', 'team', 'game']],
  [/^\/(entity|scraper|optimal|federatio|phases|groups)\//, ['team', 'competition', 'game']],
  [/\/teams/, ['team']],
  [/\/users_categor/, ['person-category', 'person']],
  [/^\/users\/device_tokens/, []],
  [/\/(users|users_sepa|member|registration(csv)?|newregistration|supervised|permissions?)(\/|$)/, ['person']],
  [/\/(firstLoginMail|inscriptionData)\b/, ['person']],
  [/\/accounting\/sepa/, ['remittance', 'movement']],
  [/\/accounting\/transaction/, ['movement', 'remittance']],
  [/\/payment\/\w+\/accounts\//, ['person']],
  [/\/(accounting|accountingorder|payment)(\/|$)/, ['accounting']],
  [/^\/competitions/, ['competition', 'game']],
  [/^\/games/, ['game']],
  [/\/organizations/, ['organizer', 'competition', 'game']],
  [/\/(maps|stadiums)\//, ['venue', 'game']],
  [/\/(publications\/categories|categoriesorder)/, ['news-category']],
  // The post that somebody likes shows it by itself, and an image belongs to nothing until its post is saved.
  [/\/publications\/[^/]+\/likes$|^\/publication_images$/, []],
  [/\/publications\/[^/]+\/comments\b/, ['comment']],
  [/\/publications?(\/|$)/, ['publication']],
  [/\/sponsor/, ['sponsor']],
  [/\/banners/, ['banner']],
  [/\/(word|credentials)(\/|$)/, ['page']],
  // The panel of an injury shows its treatments and images by itself.
  [/\/injury\/(treatment|(.*\/)?image)/, []],
  [/\/(injury|healthcare)/, ['injury']],
  [/\/(club_messages|in_app_notifications)/, ['message', 'task']],
  [/\/(messages|pushNotification)(\/|$)/, ['message']],
  [/\/sport_sections?\b/, ['section']],
  [/^\/clubs(\/[^/]+)?$/, ['club']],
  [/^\/clubs\/.*\b(auth|color|config|legalConfig|logo|lopd|modules|redirects|seo)\b/, ['club']],
] as const;

/** What a write changes, as far as open screens show it. */
export type RecordKind = (typeof writtenBy)[number][1][number];

export const allKinds: readonly RecordKind[] = [...new Set(writtenBy.flatMap<RecordKind>(([, kinds]) => kinds))];

/** Returns the kinds of records that a write to this URL of the platform changes. */
export function writtenRecords(url: string): readonly RecordKind[] {
  const path = url.slice(environment.api.URL.length).split('?')[0];
  return writtenBy.find(([pattern]) => pattern.test(path))?.[1] ?? [];
}
