/** A room's `live_status`. Any other value counts as over, without a replay button. */
export const LiveStatus = { running: 101, coming: 102, recorded: 103, expired: 107 }
