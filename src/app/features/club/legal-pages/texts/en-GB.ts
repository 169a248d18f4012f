import type { LegalTexts } from '../legal-texts';

// prettier-ignore
export const texts: LegalTexts = {
  lang: 'en',
  owner: ['Owner', 'Trading name', 'Tax number', 'Registered address', 'Email', 'Issue number', 'Date of issue'],
  cookieColumns: ['NAME', 'TYPE', 'OWNER', 'PURPOSE', 'TERM', 'REMARKS'],
  cookies: [
    ['_ga', 'Analytics', 'Google Analytics', 'Tells unique visitors apart. It is set on the first visit with a browser; later visits with that browser count as the same user.', '2 years', 'Persistent'],
    ['_gat', 'Analytics', 'Google Analytics', 'Limits how often data are collected on busy sites.', '10 minutes', 'Session'],
    ['_gid', 'Analytics', 'Google Analytics', 'Tells users apart.', '24 hours', 'Session'],
    ['cookies_acceptance', 'Technical', 'Own', 'Remembers that the user has accepted the cookie policy.', '365 days', ''],
    ['lang', 'Technical', 'Own', 'Keeps the language in which the user browses.', '24 hours', 'Session'],
    ['language', 'Technical', 'Own', 'Tells the server the chosen language, so that pages arrive in it.', '365 days', 'Persistent'],
    ['personalization_id', 'Social', 'Twitter', 'Used by the Twitter plug-in to gather information about the users of that service.', '2 years', 'Persistent'],
    ['pd', 'Social', 'Facebook', 'Used by the Facebook plug-in so that the user can share content on that network.', '2 years', 'Persistent'],
  ],
  browsers: ['Chrome', 'Internet Explorer, version 11', 'Firefox, version 65.0.1', 'Safari, version 5.1', 'Opera'],
  pages: {
    legal_notice: {
      heading: 'Terms of use and legal notice',
      html: `
<h2>1. Who owns this site</h2>
<p>These are the details of the owner of this website and its mobile app (the “Site”), as the law on electronic commerce requires:</p>
{{owner}}
<h2>2. Purpose and acceptance</h2>
<p>The Site reports on the club's sport and lets its members read news, look up teams, games and calendars, register for activities, make payments and receive notifications. <b>Using the Site means accepting these terms.</b> If you do not agree with them, you must not use it.</p>
<p>Registrations and purchases may have terms of their own, which are shown before you confirm them and prevail over these in what they govern.</p>
<h2>3. User accounts</h2>
<p>Some services need an account. Whoever creates one undertakes to give true details and to keep them up to date. <b>The password is personal and must not be passed on.</b> If you suspect that somebody else knows it, change it and tell {{clubMail}}.</p>
<p><b>Children who cannot yet consent by themselves need the consent of a parent or legal guardian</b> to have an account. The registrations and payments of minors are a matter for their legal representative.</p>
<h2>4. Rules of use</h2>
<p>Whoever uses the Site undertakes to respect the law, good faith and the fair play of sport. In particular, <b>it is forbidden</b>:</p>
<ul>
  <li>To publish unlawful, violent, discriminatory or offensive content, or content that amounts to harassment.</li>
  <li>To spread pictures or data of other people, children above all, without the necessary permission.</li>
  <li>To pretend to be somebody else, or to enter accounts or restricted areas without permission.</li>
  <li>To send unrequested advertising or to collect other users' data.</li>
  <li>To introduce harmful programs or hinder the running of the Site.</li>
</ul>
<p>{{clubName}} may remove content and suspend accounts that break these rules.</p>
<h2>5. Users' content</h2>
<p><b>All users answer for the texts, photographs and videos that they publish</b> and guarantee that they have the right to do so. They keep their rights in them and allow the owner, free of charge and not exclusively, to show them on the Site and on the club's social media profiles for as long as they stay published.</p>
<p>If any content infringes your rights, write to {{clubMail}} and say where it is and why it should be removed.</p>
<h2>6. Registrations and payments</h2>
<p>Price, taxes, deadlines and ways of paying are stated before each registration or purchase is confirmed. A registration may have to wait until the club validates it. Withdrawals and refunds follow the terms of each activity, without prejudice to the rights that the law gives to consumers.</p>
<h2>7. Intellectual and industrial property</h2>
<p>The crests, brands, texts, pictures and programs of the Site belong to its owner or to others. <b>They may not be reproduced, distributed or altered without permission</b>, except where the law allows it. Links to the public pages may be shared.</p>
<h2>8. Liability and links</h2>
<p>The owner takes care that the Site is available and its information exact, but cannot guarantee that there are no interruptions or errors. Times, results and standings are for information: those published by the organiser of each competition prevail.</p>
<p>The owner does not control the sites of others to which the Site links, and removes a link as soon as it has actual knowledge that it leads to unlawful content. Nothing in this notice limits a liability that the law does not allow to be excluded.</p>
<h2>9. Personal data and cookies</h2>
<p>How your data are processed is explained in the <a href="{{privacy}}">privacy policy</a>, and the use of cookies in the <a href="{{cookies}}">cookie policy</a>.</p>
<h2>10. Changes, applicable law and courts</h2>
<p>The owner may update these terms. Changes apply from their publication and do not affect registrations or purchases that were already confirmed.</p>
<p><b>These terms are governed by the law of the country in which the owner is established.</b> Disputes go to the courts that are competent by law; consumers may turn to those of the place where they live.</p>
`,
    },
    privacy: {
      heading: 'Privacy policy',
      html: `
<p>This policy explains how {{clubName}} processes the personal data of those who use this website and its mobile app, in accordance with Regulation (EU) 2016/679 (GDPR) and the national law on data protection.</p>
<h2>1. Who is responsible</h2>
{{owner}}
<h2>2. Which data we process</h2>
<p>We process the data that you or your legal representative give us and those that arise from your activity in the club. Depending on the services that you use, they may be:</p>
<ul>
  <li>Identification and contact data, such as name, date of birth, identity document, photograph, address, telephone number and email.</li>
  <li>Sports data, such as team, call-ups, attendance and results.</li>
  <li>The answers and documents of your registrations.</li>
  <li>Bank and billing data.</li>
  <li>Health data, when an injury is recorded or a registration asks for them.</li>
  <li>Your posts, comments and messages, and the technical data of your connection.</li>
</ul>
<p>Each form states which data are compulsory; without them we cannot deal with the request.</p>
<h2>3. What for, and on which legal basis</h2>
<ul>
  <li>To manage your account, your registrations, your part in the teams, payments and notifications about the activity: the performance of your relationship with the club (article 6.1.b of the GDPR).</li>
  <li>To meet accounting, tax and sports obligations: a legal obligation (article 6.1.c).</li>
  <li>To answer your questions, publish your picture and send you commercial messages: your consent (article 6.1.a).</li>
  <li>To follow up injuries and process other health data: your explicit consent (article 9.2.a).</li>
  <li>To keep the service secure and prevent abuse: our legitimate interest (article 6.1.f).</li>
</ul>
<p>We take no decisions that affect you on the basis of automated processing alone.</p>
<h2>4. Minors</h2>
<p>Where processing is based on consent, a parent or legal guardian must give it for children who cannot yet do so themselves, and may also exercise their rights on their behalf.</p>
<h2>5. How long we keep them</h2>
<p>We keep the data for as long as your relationship with the club lasts or until you withdraw your consent. They are then blocked for as long as legal liabilities may be claimed, and afterwards erased.</p>
<h2>6. Who may receive them</h2>
<p>We do not sell your data. We only pass them on, when necessary, to:</p>
<ul>
  <li>Federations, organisers of competitions and insurers, for licences and insurance.</li>
  <li>Banks and payment providers, to collect payments.</li>
  <li>Public authorities and courts, when the law requires it.</li>
  <li>Providers that process them on our behalf, such as those for hosting and for sending notifications.</li>
</ul>
<p>Any visitor can see what is published on the open pages of the site. If a provider processes data outside the European Economic Area, it does so with the guarantees that chapter V of the GDPR requires.</p>
<h2>7. Your rights</h2>
<p>You may access your data, have them corrected or erased, object to their processing, restrict it and ask for their portability. You may also withdraw your consent at any time, without this affecting the lawfulness of earlier processing.</p>
<p>To exercise these rights, write to {{clubMail}} or to {{clubAddress}}. It is free, and we answer within a month. If you are not satisfied, you may complain to the data protection authority.</p>
<h2>8. Security, cookies and changes</h2>
<p>We apply technical and organisational measures suited to the risk to protect your data. The use of cookies is explained in the <a href="{{cookies}}">cookie policy</a>. If this policy changes, we publish the new version here.</p>
`,
    },
    cookies: {
      heading: 'Cookie policy',
      html: `
<h2>ABOUT COOKIES</h2>
<p>Cookies and similar techniques, such as local shared objects, flash cookies or pixels, are tools with which web servers store and read information about their visitors and make the site work properly.</p>
<p>Thanks to them, the server can remember some of the user's data, such as display preferences, name and password or the products of interest.</p>
<h2>COOKIES THAT NEED CONSENT, AND COOKIES THAT DO NOT</h2>
<p>The law requires the user's express consent before browsing pages that use cookies which are not essential.</p>
<p>Under the directive of the European Union, analytics, advertising and affiliation cookies need informed consent. Technical cookies and those needed for a service that the user has asked for are exempt.</p>
<h2>KINDS OF COOKIES USED ON THIS WEBSITE</h2>
<h3>BY PURPOSE</h3>
<ul>
  <li><b>Technical and functional cookies:</b> they let the user browse the site and use its options and services.</li>
  <li><b>Analytics cookies:</b> they measure how the site is used in order to improve it.</li>
</ul>
<h3>BY OWNER</h3>
<ul>
  <li><b>Own cookies:</b> sent from a computer or domain managed by the site's publisher.</li>
  <li><b>Third-party cookies:</b> sent from a computer or domain of somebody else, who processes the data obtained.</li>
</ul>
<h3>BY HOW LONG THEY ARE KEPT</h3>
<ul>
  <li><b>Session cookies:</b> they keep data only while the user visits the site.</li>
  <li><b>Persistent cookies:</b> they stay on the device for the time that their owner sets, from a few minutes to several years.</li>
</ul>
<h2>PROCESSING OF PERSONAL DATA</h2>
<p>{{operatorName}} is responsible for processing the user's personal data, in accordance with Regulation (EU) 2016/679 of 27 April 2016 (GDPR).</p>
<p><b>Purposes:</b> those stated for each cookie in the table on this page.</p>
<p><b>Legal basis:</b> the user's consent (article 6.1 of the GDPR).</p>
<p><b>How long data are kept:</b> as stated for each cookie in the table.</p>
<p><b>Disclosure:</b> the data are not passed on to others, except through cookies that belong to them or where the law requires it.</p>
<h3>The user's rights:</h3>
<p>To withdraw consent at any time.</p>
<p>To access, correct, transfer and erase their data, and to restrict or object to their processing.</p>
<p>To complain to the supervisory authority (<a target="_blank" rel="noopener" href="{{authority}}">{{authority}}</a>) if they consider that the processing breaks the rules.</p>
<h3>Contact details for exercising these rights:</h3>
<p>{{operatorName}}, {{operatorAddress}}. Email: {{operatorEmail}}</p>
<h2>COOKIES</h2>
{{cookieTable}}
<p>How to switch off the cookies of Google Analytics:</p>
<ul>
  <li><a target="_blank" rel="noopener" href="{{analyticsPrivacy}}">Google's privacy policy</a></li>
  <li><a target="_blank" rel="noopener" href="{{analyticsOptOut}}">Opting out of Google Analytics</a></li>
</ul>
<h2>HOW TO DELETE COOKIES IN THE MOST COMMON BROWSERS</h2>
{{browserTable}}
`,
    },
  },
};
