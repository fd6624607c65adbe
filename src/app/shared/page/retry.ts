import { computed, Directive, inject, input, output } from '@angular/core';
import { errorStatus, friendlyHttpError } from '@core/api/http-errors';
import { FailedReads, Reading } from '@core/lists/failed-reads';

/** What a failure says and offers, in whatever form. One press reads all that failed on the page. */
@Directive()
export abstract class Retry {
  /** What failed. */
  readonly of = input<Reading>();
  /** For what is read again in a way of its own. */
  readonly retry = output();

  private readonly failures = inject(FailedReads);
  /** Whoever may not see it is told so: another try would change nothing. */
  protected readonly refusal = computed(() => {
    const error = this.of()?.error();
    return errorStatus(error) === 403 ? friendlyHttpError(error) : '';
  });

  protected press(): void {
    this.of()?.retry();
    this.retry.emit();
    this.failures.readAgain();
  }
}
