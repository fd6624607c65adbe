/*
 * Keeps the versions of the apps and says which one is offered. The check answers anyone; a
 * package is announced before it goes up and published as a record afterwards, through the common
 * collection routes. Those ask only for a signed-in person, so each write calls the test for
 * systems staff itself. Announcing and publishing share one search for build numbers already in
 * use.
 */
import { Par, ultimaPublicada, VersionApp } from '@pages/versiones/version-app';
import type { Area } from '../../core/area';
import { cleanHtml } from '../../core/clean-html';
import { collectionRoutes } from '../../core/collection';
import { only, textOf } from '../../core/records';
import { Refusal, refuse } from '../../core/refusal';
import { needSystemsStaff } from '../../core/systems-staff';

export const area: Area = (demo) => {
  const { api, company, files } = demo;
  const { versionesApp } = company;

  // Returns the refusal and leaves throwing to the caller. Withdrawn versions are searched too, so
  // their numbers stay taken.
  const taken = ({ app, plataforma }: Par, build: number): Refusal | undefined => {
    const other = versionesApp.find((one) => one.app === app && one.plataforma === plataforma && one.build_number === build);
    return other && refuse(409, `El build ${build} ya es el de la versión ${other.version}.`, { code: 'duplicate_build' });
  };

  // The sign-in page asks, too.
  api.get('/versiones/check', 'anyone', ({ query }) => {
    const par = { app: query['app'] ?? '', plataforma: query['plataforma'] ?? '' };
    const latest = ultimaPublicada(
      versionesApp.filter(({ retirada }) => !retirada),
      par,
    );
    if (!latest) return { latest: null };
    // Anyone may ask, so the answer is limited to these fields and leaves out who uploaded the
    // version.
    const { version, build_number, obligatoria, notas_html, url_descarga, fecha } = latest;
    return { latest: { version, build_number, obligatoria, notas_html, url_descarga, fecha } };
  });

  api.post('/versiones/presigned-upload-url', 'signed in', ({ body, user }) => {
    needSystemsStaff(user);
    const [app, version] = [textOf(body['app']), textOf(body['version'])];
    const [build, size] = [Number(body['build_number']), Number(body['size_bytes'])];
    // Written as negations because a missing number becomes NaN, which fails every comparison and
    // so is refused as well.
    if (!/^[a-z]+$/.test(app) || !(build >= 1) || !(size > 0))
      throw refuse(422, 'Faltan la app, el build o el tamaño.', { code: 'validation_error' });
    // Said now, and not after minutes of uploading.
    const duplicate = taken({ app, plataforma: 'android' }, build);
    if (duplicate) throw duplicate;
    return files.expect(`versiones/${app}`, `${app}-${version}.apk`, size);
  });

  collectionRoutes<VersionApp>(demo, {
    path: '/versiones',
    records: versionesApp,
    references: { subida_por_employee_id: only(company.empleados, ['nombres', 'apellidos', 'cedula']) },
    sort: '-fecha',
    read: 'signed in',
    write: 'signed in',
    fixed: ['subida_por_employee_id'],
    defaults: ({ employee }) => ({ subida_por_employee_id: employee._id, fecha: new Date().toISOString() }),
    check: (next, stored, user) => {
      needSystemsStaff(user);
      if (!next.version) throw refuse(422, 'Falta la versión.', { code: 'validation_error' });
      // Only for a new record: an update would find its own build number and be refused.
      const duplicate = stored ? undefined : taken(next, next.build_number ?? 0);
      if (duplicate) throw duplicate;
      // The check hands these notes to anyone, so their HTML is cleaned before it is stored.
      return { ...next, notas_html: cleanHtml(textOf(next.notas_html)) };
    },
    checkRemoval: (_record, user) => {
      needSystemsStaff(user);
    },
  });
};
