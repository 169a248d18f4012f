/**
 * Settings that differ between deployments: URLs and the public keys of external services. The defaults point to the
 * local demo API. Everything here is visible to the application's users.
 */
export const deployment = {
  /** The platform's REST API, without a trailing "/". */
  api: { URL: 'http://localhost:4201' },
  /** The time zone of the platform's calendar days, and of the hours on pages that the rendering server draws. */
  timeZone: 'Europe/Madrid',
  /** The address that the platform stores for a person without e-mail. */
  placeholderEmail: 'sin-correo@club.invalid',
  /** The payment page of the card gateway. */
  redsys: { url: 'http://localhost:4201/dev/card-gateway' },
  /** The passphrase that encrypts passwords in requests. It must match the platform's. */
  crypto: { userKey: 'DEMO7K2QX9ZL4MWB8RTV1NHC6YJP3FSGA5EUD0KQ2XZ9LM4WB8TRV1NHC6YJP3FS' },
  /** Store pages of the phone application, for clubs that have none of their own. */
  appUrlDefault: { ios: 'https://apps.example/ios/club', android: 'https://apps.example/android/club' },
  /** Public file stores, each ending in "/". */
  buckets: {
    assets: 'http://localhost:4201/assets/',
    achievements: 'http://localhost:4201/assets/achievements/',
  },
  /** Host name of the application that serves every club. */
  urlGeneric: { URL: 'localhost' },
  /** Keys and ids of external services. Only for `analytics` does an empty value switch the service off. */
  geolocation: { API: '' },
  instagram: { client: 'demo-instagram-app' },
  facebook: { key: 'demo-facebook-app' },
  analytics: { trackingId: 'DEMO-1' },
  /** Script URLs of external services; an empty URL loads nothing. */
  scripts: {
    socialWidgets: '',
    maps: '',
    clubTracker: '',
    analytics: '',
    tagManager: '',
    /** Takes the place of the card processor's browser kit. Leave it empty to take real cards. */
    cardKit: 'http://localhost:4201/assets/card-kit.js',
  },
  /** Services called directly, without the session token. `neobank` and `twitterApi` point to the demo API. */
  outside: {
    neobank: 'http://neobank.localhost:4201',
    twitterApi: 'http://twitter.localhost:4201',
    twitter: 'https://twitter.com',
    facebook: 'https://www.facebook.com',
    instagram: 'https://www.instagram.com',
    whatsapp: 'https://web.whatsapp.com',
    whatsappApp: 'whatsapp:/',
  },
  /** The map service (here the demo's). Without `tiles` no map is drawn; addresses and directions still work. */
  maps: {
    tiles: 'http://maps.localhost:4201/assets/maps/tiles/{z}/{x}/{y}',
    /** The credit that the tile provider requires, as HTML. */
    attribution: '',
    /** Responds with `{ status, results: [{ formatted_address }] }`. Empty: a moved marker keeps the typed address. */
    reverseGeocoding: 'http://maps.localhost:4201/assets/maps/geocode?latlng={lat},{lng}',
    /** The site that gives directions to a venue. */
    site: 'https://www.google.com',
  },
  /** The hosts of the pages on which a club allows the platform to use its social accounts; here the demo's. */
  authorization: {
    twitter: 'http://twitter.localhost:4201',
    facebook: 'http://facebook.localhost:4201',
    instagram: 'http://instagram.localhost:4201',
  },
  /** Video providers: the URLs of their embedded players (here the demo's) and of their public sites. */
  video: {
    players: {
      youtube: 'http://localhost:4201/assets/player',
      vimeo: 'http://localhost:4201/assets/player',
      facebook: 'http://localhost:4201/assets/player',
      twitch: 'http://localhost:4201/assets/player',
    },
    sites: {
      youtube: 'https://www.youtube.com',
      vimeo: 'https://vimeo.com',
      facebook: 'https://www.facebook.com',
      twitch: 'https://www.twitch.tv',
    },
    /** The hosts whose frames may stay in the club's web pages, besides those of `players`. */
    embedHosts: [
      'www.youtube.com',
      'www.youtube-nocookie.com',
      'player.vimeo.com',
      'player.twitch.tv',
      'www.facebook.com',
    ],
    /** The page path that the embedded player uses to find a Facebook video. */
    facebookVideosPage: '/facebook',
  },
  /** Shown by the legal pages. */
  zaldek: {
    name: 'Club Platform Demo S.L.',
    cif: 'B00000000',
    address: 'Calle Mayor 1, 28013 Madrid',
    email: 'info@club.example',
    propietary: 'Club Platform Demo S.L.',
    expeditionDate: '01-01-2020',
    expeditionNumber: '',
  },
  /** The cookie policy links to the data protection authority, and to help on refusing and deleting cookies. */
  legalLinks: {
    authority: 'https://www.aepd.es',
    analyticsPrivacy: 'https://policies.google.com/privacy?hl=es',
    analyticsOptOut: 'https://tools.google.com/dlpage/gaoptout?hl=es',
    chrome: 'https://support.google.com/chrome/answer/95647?hl=es',
    internetExplorer: 'https://support.microsoft.com/es-es/help/17442',
    firefox: 'https://support.mozilla.org/es/kb/Borrar%20cookies',
    safari: 'https://support.apple.com/es-es/guide/safari/sfri11471/mac',
    opera: 'https://help.opera.com/en/latest/web-preferences/#cookies',
  },
  /** Maps the id of each club with custom images in the asset store to the name of its files. */
  customClubNames: {} as Record<string, string>,
  /** This club and its child clubs do not show the platform's name in their footer. */
  poweredByHiddenClubId: '',
  /** Ids of the clubs whose site hides the games-of-the-week widget. */
  gamesWidgetHiddenClubIds: [] as string[],
  /** The site that the "Powered by" logo of the footer leads to. */
  makerSiteUrl: 'https://platform.example',
  /** A third-party script for one club's fans: the club id, its application id at the provider, and the URL. */
  fanEngagementClubId: '',
  fanEngagementAppId: '',
  fanEngagementScriptUrl: '',
  defaultAvatar: 'http://localhost:4201/assets/images/users/default-avatar.svg',
};
