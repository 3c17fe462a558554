import './texts/common'
import './texts/environment'
import './texts/vehicle'
