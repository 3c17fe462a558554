/*
 * Shows the bill of a prepared service order and settles it. Both routes find the order by the
 * prepay id in the request, and a situation can make payments fail through a flag in the world's
 * settings.
 */
import { answers, type Call, open, refuse, type Situations } from '../frame'
import { type ServiceOrder, serviceOrders, settle } from '../world/serviceOrders'

const DECLINES = 'walletDeclines'

/**
 * An order without a prepay id must not match a request that lacks one too.
 */
const preparedOrder = ({ world, data }: Call): ServiceOrder =>
  serviceOrders(world).find(({ prepayId }) => prepayId && prepayId === data.prepayid) ??
  refuse(404, 'There is no such payment.')

/** The server behind the simulated phone's wallet app. */
export default answers({
  'POST /sandbox/wallet/bill': open((call) => {
    const { model, name, depositCents, priceCents } = preparedOrder(call).product
    // A deposit of 0 means that the full price is due. 19900 cents become "199.00".
    return { subject: `${model.modelName} ${name}`, amount: ((depositCents || priceCents) / 100).toFixed(2) }
  }),
  'POST /sandbox/wallet/pay': open((call) => {
    // The refusal throws, so a declined order stays unsettled.
    if (call.world.setting(DECLINES, false)) refuse(402, 'The payment was declined.')
    settle(preparedOrder(call), call.world)
    return { isPaid: true }
  }),
})

export const situations: Situations = {
  'wallet declines': (world) => void (world.settings[DECLINES] = true),
}
