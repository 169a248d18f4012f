import type { LegalTexts } from '../legal-texts';

// prettier-ignore
export const texts: LegalTexts = {
  lang: 'fr',
  owner: ['Titulaire', 'Nom commercial', 'Numéro fiscal', 'Siège social', 'E-mail', 'Numéro de délivrance', 'Date de délivrance'],
  cookieColumns: ['NOM', 'TYPE', 'PROPRIÉTAIRE', 'FINALITÉ', 'DURÉE', 'REMARQUES'],
  cookies: [
    ['_ga', 'Analyse', 'Google Analytics', 'Distingue les visiteurs uniques. Créé à la première visite avec un navigateur\u00a0; les visites suivantes avec ce navigateur comptent comme celles du même utilisateur.', '2 ans', 'Persistant'],
    ['_gat', 'Analyse', 'Google Analytics', 'Limite la fréquence de collecte des données sur les sites très fréquentés.', '10 minutes', 'Session'],
    ['_gid', 'Analyse', 'Google Analytics', 'Distingue les utilisateurs.', '24 heures', 'Session'],
    ['cookies_acceptance', 'Technique', 'Propre', 'Se souvient que l’utilisateur a accepté la politique relative aux cookies.', '365 jours', ''],
    ['lang', 'Technique', 'Propre', 'Conserve la langue dans laquelle l’utilisateur navigue.', '24 heures', 'Session'],
    ['language', 'Technique', 'Propre', 'Indique au serveur la langue choisie, pour que les pages arrivent dans cette langue.', '365 jours', 'Persistant'],
    ['personalization_id', 'Réseau social', 'Twitter', 'Utilisé par le module de Twitter pour recueillir des informations sur les utilisateurs de ce service.', '2 ans', 'Persistant'],
    ['pd', 'Réseau social', 'Facebook', 'Utilisé par le module de Facebook pour que l’utilisateur puisse partager des contenus sur ce réseau.', '2 ans', 'Persistant'],
  ],
  browsers: ['Chrome', 'Internet Explorer, version 11', 'Firefox, version 65.0.1', 'Safari, version 5.1', 'Opera'],
  pages: {
    legal_notice: {
      heading: 'Conditions d’utilisation et mentions légales',
      html: `
<h2>1. Qui est le titulaire</h2>
<p>Conformément à la loi sur les services en ligne, voici les données du titulaire de ce site web et de son application mobile (ci-après, le «&nbsp;Site »)&nbsp;:</p>
{{owner}}
<h2>2. Objet et acceptation</h2>
<p>Le Site informe sur l’activité sportive du club et permet à ses membres de consulter les actualités, les équipes, les matchs et les calendriers, de s’inscrire à des activités, de payer et de recevoir des notifications. <b>Utiliser le Site vaut acceptation de ces conditions.</b> Si vous n’êtes pas d’accord, vous ne devez pas l’utiliser.</p>
<p>Les inscriptions et les achats peuvent être soumis à des conditions particulières, affichées avant leur confirmation, qui prévalent sur celles-ci pour ce qu’elles règlent.</p>
<h2>3. Comptes des utilisateurs</h2>
<p>Certains services nécessitent un compte. La personne qui le crée s’engage à fournir des données exactes et à les tenir à jour. <b>Le mot de passe est personnel et ne peut être communiqué.</b> Si vous pensez que quelqu’un d’autre le connaît, changez-le et écrivez à {{clubMail}}.</p>
<p><b>Les enfants qui ne peuvent pas encore consentir seuls ont besoin de l’accord d’un parent ou d’un représentant légal</b> pour avoir un compte. Les inscriptions et les paiements d’un mineur relèvent de son représentant légal.</p>
<h2>4. Règles d’utilisation</h2>
<p>L’utilisateur du Site s’engage à respecter la loi, la bonne foi et l’esprit sportif. En particulier, <b>il est interdit</b>&nbsp;:</p>
<ul>
  <li>de publier des contenus illicites, violents, discriminatoires, offensants ou constituant un harcèlement&nbsp;;</li>
  <li>de diffuser des images ou des données d’autres personnes, surtout de mineurs, sans l’autorisation nécessaire&nbsp;;</li>
  <li>d’usurper l’identité d’autrui ou d’accéder sans autorisation à des comptes ou à des zones réservées&nbsp;;</li>
  <li>d’envoyer de la publicité non sollicitée ou de recueillir les données d’autres utilisateurs&nbsp;;</li>
  <li>d’introduire des programmes nuisibles ou d’entraver le fonctionnement du Site.</li>
</ul>
<p>{{clubName}} peut retirer les contenus et suspendre les comptes qui enfreignent ces règles.</p>
<h2>5. Contenus des utilisateurs</h2>
<p><b>Chaque utilisateur répond des textes, photos et vidéos qu’il publie</b> et garantit qu’il en a le droit. Il conserve ses droits sur eux et autorise le titulaire, gratuitement et sans exclusivité, à les montrer sur le Site et sur les profils du club dans les réseaux sociaux tant qu’ils restent publiés.</p>
<p>Si un contenu porte atteinte à vos droits, écrivez à {{clubMail}} en indiquant où il se trouve et pourquoi il doit être retiré.</p>
<h2>6. Inscriptions et paiements</h2>
<p>Le prix, les taxes, les délais et les moyens de paiement sont indiqués avant la confirmation de chaque inscription ou achat. Une demande d’inscription peut rester en attente de validation par le club. Les désistements et les remboursements suivent les conditions particulières de chaque activité, sans préjudice des droits que la loi reconnaît aux consommateurs.</p>
<h2>7. Propriété intellectuelle et industrielle</h2>
<p>Les écussons, marques, textes, images et programmes du Site appartiennent à son titulaire ou à des tiers. <b>Ils ne peuvent être reproduits, diffusés ni transformés sans autorisation</b>, sauf dans les cas permis par la loi. Les liens vers les pages publiques peuvent être partagés.</p>
<h2>8. Responsabilité et liens</h2>
<p>Le titulaire veille à ce que le Site soit disponible et ses informations exactes, mais ne peut garantir l’absence d’interruptions ou d’erreurs. Les horaires, résultats et classements sont donnés à titre indicatif&nbsp;: ceux que publie l’organisateur de chaque compétition font foi.</p>
<p>Le titulaire ne contrôle pas les sites de tiers vers lesquels mènent des liens et retire un lien dès qu’il sait effectivement qu’il mène à un contenu illicite. Rien de ce qui précède ne limite une responsabilité que la loi ne permet pas d’exclure.</p>
<h2>9. Données personnelles et cookies</h2>
<p>Le traitement de vos données est expliqué dans la <a href="{{privacy}}">politique de confidentialité</a>, et l’usage des cookies dans la <a href="{{cookies}}">politique relative aux cookies</a>.</p>
<h2>10. Modifications, droit applicable et juridiction</h2>
<p>Le titulaire peut mettre à jour ces conditions. Les modifications s’appliquent dès leur publication et ne concernent pas les inscriptions ni les achats déjà confirmés.</p>
<p><b>Ces conditions sont régies par le droit du pays où le titulaire est établi.</b> Les litiges relèvent des tribunaux compétents selon la loi&nbsp;; les consommateurs peuvent saisir ceux de leur domicile.</p>
`,
    },
    privacy: {
      heading: 'Politique de confidentialité',
      html: `
<p>Cette politique explique comment {{clubName}} traite les données personnelles des personnes qui utilisent ce site web et son application mobile, conformément au règlement (UE) 2016/679 (RGPD) et à la loi nationale sur la protection des données.</p>
<h2>1. Responsable du traitement</h2>
{{owner}}
<h2>2. Quelles données nous traitons</h2>
<p>Nous traitons les données que vous ou votre représentant légal nous fournissez et celles que génère votre activité au club. Selon les services utilisés, il peut s’agir&nbsp;:</p>
<ul>
  <li>de données d’identification et de contact, comme le nom, la date de naissance, la pièce d’identité, la photo, l’adresse, le téléphone et l’e-mail&nbsp;;</li>
  <li>de données sportives, comme l’équipe, les convocations, la présence et les résultats&nbsp;;</li>
  <li>des réponses et des documents de vos inscriptions&nbsp;;</li>
  <li>de données bancaires et de facturation&nbsp;;</li>
  <li>de données de santé, lorsqu’une blessure est enregistrée ou qu’une inscription les demande&nbsp;;</li>
  <li>de vos publications, commentaires et messages, et des données techniques de votre connexion.</li>
</ul>
<p>Chaque formulaire indique les données obligatoires&nbsp;; sans elles, nous ne pouvons pas traiter la demande.</p>
<h2>3. Pour quoi faire et sur quelle base juridique</h2>
<ul>
  <li>Gérer votre compte, vos inscriptions, votre participation aux équipes, les paiements et les notifications sur l’activité&nbsp;: l’exécution de votre relation avec le club (article 6.1.b du RGPD).</li>
  <li>Respecter les obligations comptables, fiscales et sportives&nbsp;: une obligation légale (article 6.1.c).</li>
  <li>Répondre à vos questions, publier votre image et vous envoyer des communications commerciales&nbsp;: votre consentement (article 6.1.a).</li>
  <li>Suivre les blessures et traiter d’autres données de santé&nbsp;: votre consentement explicite (article 9.2.a).</li>
  <li>Assurer la sécurité du service et prévenir les abus&nbsp;: notre intérêt légitime (article 6.1.f).</li>
</ul>
<p>Nous ne prenons aucune décision vous concernant fondée uniquement sur un traitement automatisé.</p>
<h2>4. Mineurs</h2>
<p>Lorsqu’un traitement repose sur le consentement, celui d’un enfant qui ne peut pas encore consentir seul est donné par un parent ou un représentant légal, qui peut aussi exercer ses droits en son nom.</p>
<h2>5. Combien de temps nous les conservons</h2>
<p>Nous conservons les données tant que dure votre relation avec le club ou jusqu’au retrait de votre consentement. Elles sont ensuite bloquées pendant les délais où une responsabilité légale peut être engagée, puis effacées.</p>
<h2>6. Qui peut les recevoir</h2>
<p>Nous ne vendons pas vos données. Nous ne les communiquons, si nécessaire, qu’à&nbsp;:</p>
<ul>
  <li>des fédérations, des organisateurs de compétitions et des assureurs, pour les licences et les assurances&nbsp;;</li>
  <li>des banques et des prestataires de paiement, pour les encaissements&nbsp;;</li>
  <li>des administrations publiques et des tribunaux, lorsque la loi l’exige&nbsp;;</li>
  <li>des prestataires qui les traitent pour notre compte, comme ceux de l’hébergement et de l’envoi des notifications.</li>
</ul>
<p>Ce qui est publié sur les pages ouvertes du site est visible par tous les visiteurs. Si un prestataire traite des données hors de l’Espace économique européen, il le fait avec les garanties qu’exige le chapitre V du RGPD.</p>
<h2>7. Vos droits</h2>
<p>Vous pouvez accéder à vos données, les rectifier, les effacer, vous opposer à leur traitement, le limiter et demander leur portabilité. Vous pouvez aussi retirer votre consentement à tout moment, sans que cela affecte la licéité du traitement antérieur.</p>
<p>Pour exercer ces droits, écrivez à {{clubMail}} ou à {{clubAddress}}. C’est gratuit et nous répondons dans un délai d’un mois. Si vous n’êtes pas satisfait, vous pouvez vous plaindre auprès de l’autorité de protection des données.</p>
<h2>8. Sécurité, cookies et modifications</h2>
<p>Nous protégeons vos données par des mesures techniques et organisationnelles adaptées au risque. L’usage des cookies est expliqué dans la <a href="{{cookies}}">politique relative aux cookies</a>. Si cette politique change, la nouvelle version est publiée ici.</p>
`,
    },
    cookies: {
      heading: 'Politique relative aux cookies',
      html: `
<h2>À PROPOS DES COOKIES</h2>
<p>Les cookies et techniques similaires, comme les objets locaux partagés, les cookies flash ou les pixels, sont des outils avec lesquels les serveurs web enregistrent et lisent des informations sur leurs visiteurs et font fonctionner correctement le site.</p>
<p>Grâce à eux, le serveur peut se souvenir de certaines données de l’utilisateur, comme ses préférences d’affichage, son nom et son mot de passe ou les produits qui l’intéressent.</p>
<h2>COOKIES SOUMIS AU CONSENTEMENT ET COOKIES EXEMPTÉS</h2>
<p>La loi exige le consentement exprès de l’utilisateur avant qu’il ne parcoure des pages qui utilisent des cookies non indispensables.</p>
<p>Selon la directive de l’Union européenne, les cookies d’analyse, de publicité et d’affiliation nécessitent un consentement éclairé. Les cookies techniques et ceux qui sont nécessaires à un service demandé par l’utilisateur en sont exemptés.</p>
<h2>TYPES DE COOKIES UTILISÉS SUR CE SITE</h2>
<h3>SELON LA FINALITÉ</h3>
<ul>
  <li><b>Cookies techniques et fonctionnels&nbsp;:</b> ils permettent de parcourir le site et d’utiliser ses options et services.</li>
  <li><b>Cookies d’analyse&nbsp;:</b> ils mesurent l’usage du site afin de l’améliorer.</li>
</ul>
<h3>SELON LE PROPRIÉTAIRE</h3>
<ul>
  <li><b>Cookies propres&nbsp;:</b> envoyés depuis un équipement ou un domaine géré par l’éditeur du site.</li>
  <li><b>Cookies tiers&nbsp;:</b> envoyés depuis un équipement ou un domaine d’une autre entité, qui traite les données obtenues.</li>
</ul>
<h3>SELON LA DURÉE DE CONSERVATION</h3>
<ul>
  <li><b>Cookies de session&nbsp;:</b> ils gardent des données seulement pendant la visite du site.</li>
  <li><b>Cookies persistants&nbsp;:</b> ils restent sur l’appareil pendant la durée fixée par leur responsable, de quelques minutes à plusieurs années.</li>
</ul>
<h2>TRAITEMENT DES DONNÉES PERSONNELLES</h2>
<p>{{operatorName}} est responsable du traitement des données personnelles de l’utilisateur, conformément au règlement (UE) 2016/679 du 27 avril 2016 (RGPD).</p>
<p><b>Finalités du traitement&nbsp;:</b> celles indiquées pour chaque cookie dans le tableau de cette page.</p>
<p><b>Base juridique&nbsp;:</b> le consentement de l’utilisateur (article 6.1 du RGPD).</p>
<p><b>Durée de conservation&nbsp;:</b> celle indiquée pour chaque cookie dans le tableau.</p>
<p><b>Communication des données&nbsp;:</b> elles ne sont pas communiquées à des tiers, sauf par les cookies qui leur appartiennent ou par obligation légale.</p>
<h3>Droits de l’utilisateur&nbsp;:</h3>
<p>Retirer son consentement à tout moment.</p>
<p>Accéder à ses données, les rectifier, les transférer et les effacer, limiter leur traitement et s’y opposer.</p>
<p>Déposer une plainte auprès de l’autorité de contrôle (<a target="_blank" rel="noopener" href="{{authority}}">{{authority}}</a>) s’il estime que le traitement enfreint les règles.</p>
<h3>Contact pour exercer ces droits&nbsp;:</h3>
<p>{{operatorName}}, {{operatorAddress}}. E-mail&nbsp;: {{operatorEmail}}</p>
<h2>COOKIES</h2>
{{cookieTable}}
<p>Pour en savoir plus sur la désactivation des cookies de Google Analytics&nbsp;:</p>
<ul>
  <li><a target="_blank" rel="noopener" href="{{analyticsPrivacy}}">Politique de confidentialité de Google</a></li>
  <li><a target="_blank" rel="noopener" href="{{analyticsOptOut}}">Désactiver Google Analytics</a></li>
</ul>
<h2>SUPPRIMER LES COOKIES DANS LES NAVIGATEURS LES PLUS COURANTS</h2>
{{browserTable}}
`,
    },
  },
};
