import type { LegalTexts } from '../legal-texts';

// prettier-ignore
export const texts: LegalTexts = {
  lang: 'es',
  owner: ['Titular', 'Nombre comercial', 'NIF', 'Domicilio social', 'Correo electrónico', 'Número de expedición', 'Fecha de expedición'],
  cookieColumns: ['NOMBRE', 'TIPO', 'PROPIEDAD', 'FINALIDAD', 'PLAZO', 'OBSERVACIONES'],
  cookies: [
    ['_ga', 'Analítica', 'Google Analytics', 'Distingue a los visitantes únicos. Se crea en la primera visita con un navegador; las siguientes visitas con ese navegador cuentan como del mismo usuario.', '2 años', 'Persistente'],
    ['_gat', 'Analítica', 'Google Analytics', 'Limita la frecuencia de las solicitudes de recogida de datos en los sitios con mucho tráfico.', '10 Minutos', 'Sesión'],
    ['_gid', 'Analítica', 'Google Analytics', 'Distingue a los usuarios.', '24 Horas', 'Sesión'],
    ['cookies_acceptance', 'Técnica', 'Propia', 'Recuerda que el usuario ha aceptado la política de cookies.', '365 días', ''],
    ['lang', 'Técnica', 'Propia', 'Conserva el idioma en el que navega el usuario.', '24 horas', 'Sesión'],
    ['language', 'Técnica', 'Propia', 'Indica al servidor el idioma elegido, para que las páginas lleguen ya en ese idioma.', '365 días', 'Persistente'],
    ['personalization_id', 'Social', 'Twitter', 'La usa el complemento de Twitter para recopilar información sobre los usuarios de ese servicio.', '2 años', 'Persistente'],
    ['pd', 'Social', 'Facebook', 'La usa el complemento de Facebook para que el usuario pueda compartir contenidos en esa red.', '2 años', 'Persistente'],
  ],
  browsers: ['Chrome', 'Internet Explorer. Versión 11', 'Firefox. Versión 65.0.1', 'Safari Versión 5.1', 'Opera'],
  pages: {
    legal_notice: {
      heading: 'Condiciones de uso y aviso legal',
      html: `
<h2>1. Quién es el titular</h2>
<p>En cumplimiento del artículo 10 de la Ley 34/2002, de 11 de julio, de Servicios de la Sociedad de la Información y de Comercio Electrónico, estos son los datos del titular de este sitio web y de su aplicación móvil (en adelante, el «Sitio»):</p>
{{owner}}
<h2>2. Objeto y aceptación</h2>
<p>El Sitio informa sobre la actividad deportiva del club y permite a sus miembros consultar noticias, equipos, partidos y calendarios, inscribirse en actividades, realizar pagos y recibir avisos. <b>Usar el Sitio supone aceptar estas condiciones.</b> Si no estás de acuerdo con ellas, no debes utilizarlo.</p>
<p>Las inscripciones y las compras pueden tener condiciones particulares, que se muestran antes de confirmarlas y prevalecen sobre estas en lo que regulen.</p>
<h2>3. Cuentas de usuario</h2>
<p>Algunos servicios requieren una cuenta. Quien la crea se compromete a facilitar datos veraces y a mantenerlos al día. <b>La contraseña es personal e intransferible.</b> Si sospechas que otra persona la conoce, cámbiala y comunícalo a {{clubMail}}.</p>
<p><b>Los menores de catorce años necesitan el consentimiento de su padre, madre o tutor legal</b> para tener una cuenta. Las inscripciones y los pagos de un menor de edad corresponden a su representante legal.</p>
<h2>4. Normas de uso</h2>
<p>Quien usa el Sitio se obliga a hacerlo conforme a la ley, a la buena fe y al respeto propio del deporte. En particular, <b>no está permitido</b>:</p>
<ul>
  <li>Publicar contenidos ilícitos, violentos, discriminatorios, ofensivos o que supongan acoso.</li>
  <li>Difundir imágenes o datos de otras personas, en especial de menores, sin la autorización necesaria.</li>
  <li>Suplantar a otra persona o acceder a cuentas o zonas restringidas sin permiso.</li>
  <li>Enviar publicidad no solicitada o recopilar los datos de otros usuarios.</li>
  <li>Introducir programas dañinos o entorpecer el funcionamiento del Sitio.</li>
</ul>
<p>{{clubName}} puede retirar los contenidos y suspender las cuentas que incumplan estas normas.</p>
<h2>5. Contenidos de los usuarios</h2>
<p><b>Cada usuario responde de los textos, fotografías y vídeos que publica</b> y garantiza que tiene derecho a hacerlo. Conserva sus derechos sobre ellos y autoriza al titular, de forma gratuita y no exclusiva, a mostrarlos en el Sitio y en los perfiles del club en redes sociales mientras sigan publicados.</p>
<p>Si un contenido vulnera tus derechos, escribe a {{clubMail}} e indica dónde está y por qué debe retirarse.</p>
<h2>6. Inscripciones y pagos</h2>
<p>El precio, los impuestos, los plazos y las formas de pago se indican antes de confirmar cada inscripción o compra. Una solicitud de inscripción puede quedar pendiente de que el club la valide. Las bajas y las devoluciones se rigen por las condiciones particulares de cada actividad, sin perjuicio de los derechos que la ley reconoce a los consumidores.</p>
<h2>7. Propiedad intelectual e industrial</h2>
<p>Los escudos, marcas, textos, imágenes y programas del Sitio pertenecen a su titular o a terceros. <b>No pueden reproducirse, distribuirse ni transformarse sin autorización</b>, salvo en los casos que permite la ley. Sí pueden compartirse enlaces a las páginas públicas.</p>
<h2>8. Responsabilidad y enlaces</h2>
<p>El titular procura que el Sitio esté disponible y que su información sea exacta, pero no puede garantizar la ausencia de interrupciones o errores. Los horarios, resultados y clasificaciones son informativos: prevalecen los que publique el organizador de cada competición.</p>
<p>El titular no controla los sitios de terceros a los que se enlaza, y retirará el enlace en cuanto tenga conocimiento efectivo de que conduce a un contenido ilícito. Nada de lo anterior limita la responsabilidad que la ley no permite excluir.</p>
<h2>9. Datos personales y cookies</h2>
<p>El tratamiento de tus datos se explica en la <a href="{{privacy}}">política de privacidad</a>, y el uso de cookies, en la <a href="{{cookies}}">política de cookies</a>.</p>
<h2>10. Cambios, ley aplicable y jurisdicción</h2>
<p>El titular puede actualizar estas condiciones. Los cambios rigen desde su publicación y no afectan a las inscripciones ni a las compras ya confirmadas.</p>
<p><b>Estas condiciones se rigen por la ley española.</b> Las controversias se someterán a los juzgados y tribunales que correspondan según la ley; si eres consumidor, puedes acudir a los de tu domicilio.</p>
`,
    },
    privacy: {
      heading: 'Política de privacidad',
      html: `
<p>Esta política explica cómo trata {{clubName}} los datos personales de quienes usan este sitio web y su aplicación móvil, de acuerdo con el Reglamento (UE) 2016/679 (RGPD) y la Ley Orgánica 3/2018, de 5 de diciembre, de Protección de Datos Personales y garantía de los derechos digitales.</p>
<h2>1. Responsable del tratamiento</h2>
{{owner}}
<h2>2. Qué datos tratamos</h2>
<p>Tratamos los datos que nos facilitas tú o tu representante legal y los que genera tu actividad en el club. Según los servicios que uses, pueden ser:</p>
<ul>
  <li>Datos de identificación y contacto, como el nombre, la fecha de nacimiento, el documento de identidad, la fotografía, la dirección, el teléfono y el correo electrónico.</li>
  <li>Datos deportivos, como el equipo, las convocatorias, la asistencia y los resultados.</li>
  <li>Las respuestas y los documentos de tus inscripciones.</li>
  <li>Datos bancarios y de facturación.</li>
  <li>Datos de salud, cuando se registra una lesión o una inscripción los solicita.</li>
  <li>Tus publicaciones, comentarios y mensajes, y los datos técnicos de tu conexión.</li>
</ul>
<p>Cada formulario indica qué datos son obligatorios; sin ellos no podemos atender la solicitud.</p>
<h2>3. Para qué y con qué base jurídica</h2>
<ul>
  <li>Gestionar tu cuenta, tus inscripciones, tu participación en los equipos, los cobros y los avisos sobre la actividad: la ejecución de tu relación con el club (artículo 6.1.b del RGPD).</li>
  <li>Cumplir las obligaciones contables, fiscales y deportivas: una obligación legal (artículo 6.1.c).</li>
  <li>Responder a tus consultas, publicar tu imagen y enviarte comunicaciones comerciales: tu consentimiento (artículo 6.1.a).</li>
  <li>Hacer el seguimiento de lesiones y tratar otros datos de salud: tu consentimiento explícito (artículo 9.2.a).</li>
  <li>Mantener la seguridad del servicio y prevenir abusos: nuestro interés legítimo (artículo 6.1.f).</li>
</ul>
<p>No tomamos decisiones que te afecten basadas únicamente en un tratamiento automatizado.</p>
<h2>4. Menores de edad</h2>
<p>Cuando un tratamiento se basa en el consentimiento, el de los menores de catorce años debe prestarlo su padre, madre o tutor legal, que también puede ejercer sus derechos en su nombre.</p>
<h2>5. Cuánto tiempo los conservamos</h2>
<p>Conservamos los datos mientras dure tu relación con el club o hasta que retires tu consentimiento. Después quedan bloqueados durante los plazos en que puedan exigirse responsabilidades legales y, pasados estos, se suprimen.</p>
<h2>6. Quién puede recibirlos</h2>
<p>No vendemos tus datos. Solo los comunicamos, cuando es necesario, a:</p>
<ul>
  <li>Federaciones, organizadores de competiciones y aseguradoras, para tramitar licencias y seguros.</li>
  <li>Bancos y proveedores de pago, para gestionar los cobros.</li>
  <li>Administraciones públicas y tribunales, cuando lo exige la ley.</li>
  <li>Proveedores que los tratan por nuestra cuenta, como los de alojamiento y envío de avisos.</li>
</ul>
<p>Lo que se publica en las páginas abiertas del sitio puede verlo cualquier visitante. Si un proveedor trata datos fuera del Espacio Económico Europeo, lo hará con las garantías que exige el capítulo V del RGPD.</p>
<h2>7. Tus derechos</h2>
<p>Puedes acceder a tus datos, rectificarlos, suprimirlos, oponerte a su tratamiento, limitarlo y pedir su portabilidad. También puedes retirar tu consentimiento en cualquier momento, sin que ello afecte a la licitud del tratamiento anterior.</p>
<p>Para ejercer estos derechos, escribe a {{clubMail}} o a {{clubAddress}}. Es gratuito y te responderemos en el plazo de un mes. Si no quedas conforme, puedes reclamar ante la Agencia Española de Protección de Datos.</p>
<h2>8. Seguridad, cookies y cambios</h2>
<p>Aplicamos medidas técnicas y organizativas adecuadas al riesgo para proteger tus datos. El uso de cookies se explica en la <a href="{{cookies}}">política de cookies</a>. Si esta política cambia, publicaremos aquí la nueva versión.</p>
`,
    },
    cookies: {
      heading: 'Política de cookies',
      html: `
<h2>INFORMACIÓN SOBRE COOKIES</h2>
<p>Las cookies y otras técnicas similares, como los objetos locales compartidos, las cookies flash o los píxeles, son herramientas con las que los servidores web almacenan y recuperan información sobre sus visitantes y hacen que el sitio funcione correctamente.</p>
<p>Gracias a ellas, el servidor puede recordar algunos datos del usuario, como sus preferencias de visualización, su nombre y contraseña o los productos que le interesan.</p>
<h2>COOKIES AFECTADAS POR LA NORMATIVA Y COOKIES EXCEPTUADAS</h2>
<p>La Ley 34/2002, de Servicios de la Sociedad de la Información y de Comercio Electrónico (LSSICE), modificada por el Real Decreto 13/2012, exige el consentimiento expreso del usuario antes de que navegue por páginas que usan cookies prescindibles.</p>
<p>Según la directiva de la Unión Europea, las cookies de analítica, de publicidad y de afiliación requieren un consentimiento informado. Quedan exceptuadas las de carácter técnico y las necesarias para prestar un servicio que el usuario haya solicitado.</p>
<h2>TIPOS DE COOKIES UTILIZADAS EN ESTE SITIO WEB</h2>
<h3>SEGÚN LA FINALIDAD</h3>
<ul>
  <li><b>Cookies técnicas y funcionales:</b> permiten navegar por el sitio y usar sus opciones y servicios.</li>
  <li><b>Cookies analíticas:</b> permiten medir y analizar cómo se usa el sitio con el fin de mejorarlo.</li>
</ul>
<h3>SEGÚN LA PROPIEDAD</h3>
<ul>
  <li><b>Cookies propias:</b> se envían desde un equipo o dominio gestionado por el editor del sitio.</li>
  <li><b>Cookies de terceros:</b> se envían desde un equipo o dominio de otra entidad, que trata los datos obtenidos.</li>
</ul>
<h3>SEGÚN El PLAZO DE CONSERVACIÓN</h3>
<ul>
  <li><b>Cookies de sesión:</b> guardan datos solo mientras el usuario visita el sitio.</li>
  <li><b>Cookies persistentes:</b> permanecen en el dispositivo durante el plazo que fija su responsable, desde unos minutos hasta varios años.</li>
</ul>
<h2>TRATAMIENTO DE DATOS PERSONALES</h2>
<p>{{operatorName}} es el responsable del tratamiento de los datos personales del interesado, que se tratarán de acuerdo con el Reglamento (UE) 2016/679, de 27 de abril de 2016 (RGPD).</p>
<p><b>Fines del tratamiento:</b> los que se indican para cada cookie en la tabla de esta página.</p>
<p><b>Base jurídica:</b> el consentimiento del interesado (artículo 6.1 del RGPD).</p>
<p><b>Plazo de conservación:</b> el que se indica para cada cookie en la tabla.</p>
<p><b>Comunicación de los datos:</b> no se comunican a terceros, salvo a través de las cookies de su propiedad o por obligación legal.</p>
<h3>Derechos que asisten al Interesado:</h3>
<p>Derecho a retirar el consentimiento en cualquier momento.</p>
<p>Derecho de acceso, rectificación, portabilidad y supresión de sus datos, y de limitación u oposición a su tratamiento.</p>
<p>Derecho a presentar una reclamación ante la autoridad de control (<a target="_blank" rel="noopener" href="{{authority}}">{{authority}}</a>) si considera que el tratamiento no se ajusta a la normativa.</p>
<h3>Datos de contacto para ejercer sus derechos:</h3>
<p>{{operatorName}}, {{operatorAddress}}. Correo electrónico: {{operatorEmail}}</p>
<h2>COOKIES</h2>
{{cookieTable}}
<p>Obtener más información para deshabilitar las cookies de Google Analytics:</p>
<ul>
  <li><a target="_blank" rel="noopener" href="{{analyticsPrivacy}}">Política de privacidad de Google</a></li>
  <li><a target="_blank" rel="noopener" href="{{analyticsOptOut}}">Exclusión de Google Analytics</a></li>
</ul>
<h2>CÓMO ELIMINAR LAS COOKIES DE LOS NAVEGADORES MÁS COMUNES</h2>
{{browserTable}}
`,
    },
  },
};
