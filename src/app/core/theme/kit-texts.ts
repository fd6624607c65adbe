import { Translation } from 'primeng/api';
import { es } from 'primelocale/js/es.js';

/** The kit's own words, corrected where the console says it otherwise. */
export const kitTexts: Translation = {
  ...(es as Translation),
  accept: 'Sí',
  reject: 'No',
  cancel: 'Cancelar',
  apply: 'Aplicar',
  clear: 'Limpiar',
  choose: 'Elegir',
  upload: 'Subir',
  today: 'Hoy',
  weekHeader: 'Sm',
  firstDayOfWeek: 1,
  dateFormat: 'dd/mm/yy',
  dayNames: ['domingo', 'lunes', 'martes', 'miércoles', 'jueves', 'viernes', 'sábado'],
  dayNamesShort: ['dom', 'lun', 'mar', 'mié', 'jue', 'vie', 'sáb'],
  dayNamesMin: ['D', 'L', 'M', 'X', 'J', 'V', 'S'],
  monthNames: ['enero', 'febrero', 'marzo', 'abril', 'mayo', 'junio', 'julio', 'agosto', 'septiembre', 'octubre', 'noviembre', 'diciembre'],
  monthNamesShort: ['ene', 'feb', 'mar', 'abr', 'may', 'jun', 'jul', 'ago', 'sep', 'oct', 'nov', 'dic'],
  emptyMessage: 'Sin resultados',
  emptySearchMessage: 'Sin resultados',
  emptyFilterMessage: 'Sin coincidencias',
};
