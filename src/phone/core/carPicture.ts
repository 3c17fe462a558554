/** The picture of a vehicle that has none of its own. */
export const CAR_MODEL = './static/img/carModel.png'
