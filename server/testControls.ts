import type { Routes } from './http/app';
import { HttpError } from './http/error';
import type { Fault } from './http/faults';
import { normalEmail, requiredText } from './http/input';
import type { ErrorBatch } from './reports';

interface Controls {
  lastCode: (email: string) => string | null;
  failNext: (fault: Fault) => void;
  reports: ErrorBatch[];
}

/** What a test in another process needs: the codes that were sent, the reports that came in, and failures on demand. */
export const testControlRoutes = ({ lastCode, failNext, reports }: Controls): Routes => ({
  'GET /test-controls/codes/:email': ({ params }) => {
    const code = lastCode(normalEmail(params.email));
    if (!code) throw new HttpError(404, 'no_code', 'No code was sent to this address.');
    return { json: { code } };
  },
  'GET /test-controls/reports': () => ({ json: { reports } }),
  'POST /test-controls/faults': ({ body }) => {
    const { method, delayMs, status, drop } = body as unknown as Fault;
    failNext({ path: requiredText(body, 'path', 'The path'), method, delayMs, status, drop });
    return {};
  },
});
