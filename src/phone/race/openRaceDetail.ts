import { toast } from '@/kit/feedback'
import { t } from '@/kit/text'
import { open } from '@/phone/core/routes'

/** Opens an event at a round; `image` is its hero picture from the first moment. A banner serves as the argument. */
export function openRaceDetail({
  eventId,
  roundId,
  image,
}: {
  eventId?: string
  roundId?: string
  image?: string
}): void {
  if (!eventId) return toast(t('race.noDetail'))
  const query = { eventId, roundId: roundId || undefined, heroImage: image || undefined }
  void open('/pages/raceCenter/detail', { query })
}
