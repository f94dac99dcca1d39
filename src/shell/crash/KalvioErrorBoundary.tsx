/*
 * Catches what the components below it throw while drawing and shows RecoveryCard in their place.
 * React first asks getDerivedStateFromError for the new state, then calls componentDidCatch, which
 * logs the error and sends the report. A restart puts NORMAL back and so draws the children again.
 */
import { Component, type ErrorInfo, type PropsWithChildren } from 'react';
import { logger } from '@/core/logger';
import { reportCrashZeroPii } from './crashReport';
import { formatSafeDiagnostic } from './diagnosticCode';
import { RecoveryCard } from './RecoveryCard';

interface BoundaryState {
  hasError: boolean;
  diagnosticCode: string | null;
}

const NORMAL: BoundaryState = { hasError: false, diagnosticCode: null };

/** Stands in for the whole app when drawing it failed. The store and the saved family stay as they are. */
export class KalvioErrorBoundary extends Component<PropsWithChildren, BoundaryState> {
  override state = NORMAL;

  static getDerivedStateFromError(error: unknown): BoundaryState {
    return { hasError: true, diagnosticCode: formatSafeDiagnostic(error) };
  }

  /**
   * Only here is the component stack known, so the code is made again, now with the first frame,
   * as in 'Error: x · at Screen'.
   */
  override componentDidCatch(error: unknown, { componentStack }: ErrorInfo) {
    const diagnosticCode = formatSafeDiagnostic(error, componentStack);
    logger.error('ErrorBoundary', `Unhandled render error: ${diagnosticCode}`);
    this.setState({ diagnosticCode });
    reportCrashZeroPii(diagnosticCode);
  }

  override render() {
    const { hasError, diagnosticCode } = this.state;
    if (!hasError) return this.props.children;
    return <RecoveryCard diagnosticCode={diagnosticCode} onRestart={() => this.setState(NORMAL)} />;
  }
}
