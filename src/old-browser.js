// Says in place of the splash screen that the browser cannot run the application, and where to go instead.
(function () {
  var splash = document.getElementById('fuse-splash-screen');
  splash.removeAttribute('aria-hidden');
  splash.style.display = 'block';
  splash.style.pointerEvents = 'auto';
  splash.querySelector('.center').style.display = 'none';
  var notice = document.createElement('div');
  notice.style.cssText = 'height:100vh;padding-top:30vh;text-align:center;font-family:sans-serif';
  notice.innerHTML =
    '<h1>Tu navegador no es compatible con esta aplicación</h1>' +
    '<p>Prueba a descargar alguno de los siguientes</p>' +
    '<a href="https://www.mozilla.org/firefox/new/"><img src="assets/img/browser.svg" alt="" width="64" /><br />Firefox</a> ' +
    '<a href="https://www.google.com/chrome/"><img src="assets/img/browser.svg" alt="" width="64" /><br />Chrome</a>';
  splash.insertBefore(notice, splash.firstChild);
})();
