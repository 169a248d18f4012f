/*
 * Builds the addresses of the pages on which a club allows the platform to use its social network
 * account. Twitter needs a request token fetched beforehand, while the other two need only the
 * club's id and the settings of the environment.
 */
import { environment } from '@environments/environment';
import { query } from '@communications/rest';
import type { Id } from '@core/records';

export const twitterPage = (requestToken: string): string =>
  `${environment.authorization.twitter}/oauth/authorize${query({ oauth_token: requestToken }).text}`;

/** The network sends the browser back to the platform, which links the club that `state` names. */
export function authorizationPage(network: 'Facebook' | 'Instagram', clubId: Id): string {
  // Comes back unchanged with the redirect, which is how the answer finds its club. For club 12
  // the text is {"clubId":12}, with the id unquoted as a JSON number.
  const state = `{"clubId":${clubId}}`;
  if (network === 'Facebook') {
    const { text } = query({
      client_id: environment.facebook.key,
      redirect_uri: `${environment.api.URL}/clubs/facebook/pages/auth`,
      state,
      scope: 'pages_show_list,manage_pages,publish_pages',
    });
    return `${environment.authorization.facebook}/v5.0/dialog/oauth${text}`;
  }
  const { text } = query({
    client_id: environment.instagram.client,
    redirect_uri: `${environment.api.URL}/clubs/instagram/auth`,
    state,
    scope: 'user_profile,user_media',
    response_type: 'code',
  });
  return `${environment.authorization.instagram}/oauth/authorize${text}`;
}
