import { ChangeDetectionStrategy, Component } from '@angular/core';

/** The live SOS alerts, above every screen of the frame. */
@Component({ selector: 'mv-sos-broadcast', template: '', changeDetection: ChangeDetectionStrategy.OnPush })
export class SosBroadcast {}
