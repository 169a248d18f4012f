import { FetchBackend, HttpErrorResponse, HttpHeaders, HttpResponse } from '@angular/common/http';
import type { HttpEvent, HttpRequest } from '@angular/common/http';
import { inject, Injectable, REQUEST_CONTEXT } from '@angular/core';
import type { IncomingMessage } from 'node:http';
import { map, Observable, throwError } from 'rxjs';
import { leftOutPhoto } from '../app/core/left-out-photo';
import { selfCheck } from './log-lines';
import { publicBody } from './public-person';

// The unit tests are bundled as for a browser, where Node's modules cannot be imported.
const http = process.getBuiltinModule('node:http');
const https = process.getBuiltinModule('node:https');
const { gunzipSync } = process.getBuiltinModule('node:zlib');

/** How much of a body may go on to the page. Angular's own backend has the same limit on the server. */
const maxLength = 1024 * 1024;
/** A club's web page holds its photos, of up to a megabyte each. */
const maxPageBytes = 16 * 1024 * 1024;
/** Photos may only be left out of these responses: the browser would take any other over as it is. */
const webPage = /\/page\/word\//;
/** A photo within a JSON text, where a slash may be written as "\/". A greedy pattern overflows the stack there. */
const photo = /(?:data:)?image\\?\/[\w.+-]+;base64,[\w+/=\\]*?(?=\\[^/]|[^\w+/=\\])/gi;

/**
 * Reads JSON for the rendering server with Node's HTTP client, which costs far less processor time than `fetch` and
 * its streams. Everything else, redirects included, goes through `fetch`.
 */
@Injectable()
export class NodeHttpBackend extends FetchBackend {
  private readonly isSelfCheck = inject(REQUEST_CONTEXT) === selfCheck;

  override handle(request: HttpRequest<unknown>): Observable<HttpEvent<unknown>> {
    if (this.isSelfCheck) return throwError(() => new HttpErrorResponse({ url: request.url }));
    return this.send(request).pipe(
      map((event) =>
        event instanceof HttpResponse ? event.clone({ body: publicBody(request.urlWithParams, event.body) }) : event,
      ),
    );
  }

  private send(request: HttpRequest<unknown>): Observable<HttpEvent<unknown>> {
    const url = request.urlWithParams;
    if (request.method !== 'GET' || request.responseType !== 'json') return super.handle(request);

    return new Observable((subscriber) => {
      const fail = (error: unknown) => subscriber.error(new HttpErrorResponse({ error, status: 0, url }));
      const useFetch = () => {
        if (!subscriber.closed) super.handle(request).subscribe(subscriber);
      };
      const client = url.startsWith('https:') ? https : http;
      const call = client.get(url, { headers: headersOf(request) }, (message) => {
        const status = message.statusCode!;
        if (status >= 300 && status < 400) {
          message.resume();
          return useFetch();
        }
        bodyOf(message, webPage.test(url) ? maxPageBytes : maxLength).then((text) => {
          const response = responseOf(message, text, url);
          if (response instanceof HttpErrorResponse) return subscriber.error(response);
          subscriber.next(response);
          subscriber.complete();
        }, fail);
      });
      // The platform may close a kept connection just as it is used again.
      call.on('error', (error) => (call.reusedSocket ? useFetch() : fail(error)));
      return () => call.destroy();
    });
  }
}

function headersOf({ headers }: HttpRequest<unknown>): Record<string, string> {
  const own = Object.fromEntries(headers.keys().map((name) => [name, headers.getAll(name)!.join(',')]));
  return { Accept: 'application/json, text/plain, */*', 'Accept-Encoding': 'gzip', 'User-Agent': 'node', ...own };
}

async function bodyOf(message: IncomingMessage, maxBytes: number): Promise<string> {
  const body = await new Promise<Buffer>((resolve, reject) => {
    const chunks: Buffer[] = [];
    let length = 0;
    message.on('data', (chunk: Buffer) => {
      length += chunk.length;
      if (length > maxBytes) message.destroy(new Error('The response is too large'));
      else chunks.push(chunk);
    });
    message.on('end', () => resolve(Buffer.concat(chunks))).on('error', reject);
  });
  const isZipped = body.length > 0 && message.headers['content-encoding'] === 'gzip';
  const text = new TextDecoder().decode(isZipped ? gunzipSync(body, { maxOutputLength: maxBytes }) : body);
  const short = text.length > maxLength ? text.replace(photo, leftOutPhoto) : text;
  if (short.length > maxLength) throw new Error('The response is too large');
  return short;
}

function responseOf(message: IncomingMessage, text: string, url: string): HttpResponse<unknown> | HttpErrorResponse {
  const headers = new HttpHeaders(message.headers as Record<string, string | string[]>);
  const head = { url, headers, status: message.statusCode!, statusText: message.statusMessage };
  let body: unknown;
  try {
    body = text ? JSON.parse(text) : null;
  } catch {
    return new HttpErrorResponse({ ...head, error: text });
  }
  return head.status < 300 ? new HttpResponse({ ...head, body }) : new HttpErrorResponse({ ...head, error: body });
}
