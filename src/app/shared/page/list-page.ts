/*
 * Gathers the parts of a list page in one constant, so that a page names them once in its
 * `imports`, and exports each of them again by name.
 */
import { ActionMenu } from '@shared/controls/action-menu';
import { OfRow } from '@shared/controls/name-by-row';
import { ExcelButton } from './excel-button';
import { ExportButton } from './export-button';
import { FigureCard } from './figure-card';
import { FilterBar } from './filter-bar';
import { FilterSelect } from './filter-select';
import { Identity } from './identity';
import { ListEmpty } from './list-faces';
import { ListHead, ListRow, ListTable, SortTitle } from './list-table';
import { PageHeader } from './page-header';
import { ResultsBar } from './results-bar';
import { StateTag } from './state-tag';

/** What a list page is made of: `imports: [LIST_PAGE, Button]`. */
export const LIST_PAGE = [
  ...[PageHeader, FigureCard, FilterBar, FilterSelect, ResultsBar, ExcelButton, ExportButton],
  ...[ListTable, ListHead, SortTitle, ListRow, ListEmpty, Identity, StateTag, ActionMenu, OfRow],
] as const;

// Where the compiler looks for them.
export { PageHeader, FigureCard, FilterBar, FilterSelect, ResultsBar, ExcelButton, ExportButton };
/**
 * Together with the line above, this names the same sixteen parts as the array, seven and nine; a
 * part added to one has to be added to the other.
 */
export { ListTable, ListHead, SortTitle, ListRow, ListEmpty, Identity, StateTag, ActionMenu, OfRow };
