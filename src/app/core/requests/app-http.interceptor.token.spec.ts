/*
 * Checks which requests carry the session token. A session is stored first, then the real
 * interceptor handles a request to an address from the table, and the testing backend shows the
 * headers that would have been sent. Apart from the platform's own address, the rows are near
 * misses that must go out without the token.
 */
import { HttpClient, provideHttpClient, withInterceptors } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { environment } from '@environments/environment';
import { appHttpInterceptor } from './app-http.interceptor';
import { DeviceStorage, StorageKey } from '../services/device-storage.service';

const platform = environment.api.URL;
/**
 * `host` includes a port if there is one and `hostname` does not, so a lookalike name can be put
 * before the port.
 */
const { protocol, host, hostname, port } = new URL(platform);

describe('the session token', () => {
  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [
        provideRouter([]),
        provideTranslateService(),
        provideHttpClient(withInterceptors([appHttpInterceptor])),
        provideHttpClientTesting(),
      ],
    });
    TestBed.inject(DeviceStorage).set(StorageKey.session, { token: 'secret' });
  });
  // A new TestBed does not empty the browser's storage, so the session would outlast the test.
  afterEach(() => localStorage.clear());

  // What precedes an "@" is only a user name, so that row's host is other.example. The relative
  // asset path does not parse as an absolute URL.
  it.each([
    ['goes to the platform', `${platform}/clubs/1`, 'secret'],
    ['does not go to a foreign host', 'https://other.example/clubs/1', null],
    ['does not go to a host that starts alike', `${protocol}//${hostname}.other.example:${port}/clubs/1`, null],
    ['does not go to a subdomain', `${protocol}//bank.${host}/clubs/1`, null],
    ['does not go to a host with the platform as its user name', `${protocol}//${host}@other.example/`, null],
    ['does not go to a URL that only mentions the platform', `https://other.example/?next=${platform}/`, null],
    ["does not go with the application's own files", '/assets/img/icon.png', null],
  ])('%s', (_, url, token) => {
    TestBed.inject(HttpClient).get(url).subscribe();
    const request = TestBed.inject(HttpTestingController).expectOne(url);
    expect(request.request.headers.get('Authorization')).toBe(token);
    request.flush({});
  });
});
