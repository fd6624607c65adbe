import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Field } from '@shared/fields/field';
import { TablaElementos } from '@shared/medios/tabla-elementos';
import { EmptyPanel } from '@shared/page/empty-panel';
import { FailedPanel } from '@shared/page/failed-panel';
import { Placeholder } from '@shared/page/placeholder';
import { SelectField } from '@shared/fields/select-field';
import { NUMBER_FIELD } from '@shared/fields/whole-number';
import { Button } from 'primeng/button';
import { IconField } from 'primeng/iconfield';
import { InputIcon } from 'primeng/inputicon';
import { InputText } from 'primeng/inputtext';
import { MediosStore } from './medios-store';

/** The kinds of device that can be registered at a site. They are edited in the table itself. */
@Component({
  selector: 'mv-medios-tab',
  imports: [
    ...[Button, EmptyPanel, FailedPanel, Field, FormsModule, IconField, InputIcon, NUMBER_FIELD, InputText, Placeholder],
    ...[SelectField, TablaElementos],
  ],
  templateUrl: './medios-tab.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MediosTab {
  protected readonly medios = inject(MediosStore);
}
