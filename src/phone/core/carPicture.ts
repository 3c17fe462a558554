/** The default picture of a vehicle. */
export const CAR_MODEL = './static/img/carModel.png'
