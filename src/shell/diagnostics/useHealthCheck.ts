import { useEffect, useState } from 'react';
import { type KalvioApiClient, kalvioApi } from '@/data/server/kalvioApi';

type Answer = Awaited<ReturnType<KalvioApiClient['checkHealth']>>;
export type HealthStatus = Extract<Answer, { ok: true }>['data'];

/** Asks the account server how it is, at once and on request. A failure leaves the last answer standing. */
export function useHealthCheck() {
  const [health, setHealth] = useState<HealthStatus | null>(null);
  const [error, setError] = useState<string | null>(null);
  const [isChecking, setIsChecking] = useState(false);

  async function check() {
    setIsChecking(true);
    setError(null);
    const answer = await kalvioApi.checkHealth();
    setIsChecking(false);
    if (answer.ok) setHealth(answer.data);
    else setError(answer.message);
  }

  useEffect(() => void check(), []);

  return { health, error, isChecking, check };
}

export type HealthCheck = ReturnType<typeof useHealthCheck>;
