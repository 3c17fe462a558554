import balloon from 'emoji:balloon'
import bat from 'emoji:bat'
import bridgeAtNight from 'emoji:bridge-at-night'
import briefcase from 'emoji:briefcase'
import bullseye from 'emoji:bullseye'
import camel from 'emoji:camel'
import camera from 'emoji:camera'
import camping from 'emoji:camping'
import catFace from 'emoji:cat-face'
import cherryBlossom from 'emoji:cherry-blossom'
import cloudWithRain from 'emoji:cloud-with-rain'
import comet from 'emoji:comet'
import compass from 'emoji:compass'
import crown from 'emoji:crown'
import dolphin from 'emoji:dolphin'
import dragon from 'emoji:dragon'
import eagle from 'emoji:eagle'
import fire from 'emoji:fire'
import fourLeafClover from 'emoji:four-leaf-clover'
import fox from 'emoji:fox'
import gemStone from 'emoji:gem-stone'
import globeShowingAsiaAustralia from 'emoji:globe-showing-asia-australia'
import hatchingChick from 'emoji:hatching-chick'
import highVoltage from 'emoji:high-voltage'
import honeybee from 'emoji:honeybee'
import horseFace from 'emoji:horse-face'
import hotBeverage from 'emoji:hot-beverage'
import kite from 'emoji:kite'
import leopard from 'emoji:leopard'
import lion from 'emoji:lion'
import mapleLeaf from 'emoji:maple-leaf'
import milkyWay from 'emoji:milky-way'
import owl from 'emoji:owl'
import rainbow from 'emoji:rainbow'
import rocket from 'emoji:rocket'
import rooster from 'emoji:rooster'
import seedling from 'emoji:seedling'
import shark from 'emoji:shark'
import shootingStar from 'emoji:shooting-star'
import sloth from 'emoji:sloth'
import snail from 'emoji:snail'
import snowCappedMountain from 'emoji:snow-capped-mountain'
import snowflake from 'emoji:snowflake'
import steamingBowl from 'emoji:steaming-bowl'
import stopwatch from 'emoji:stopwatch'
import sunflower from 'emoji:sunflower'
import sunriseOverMountains from 'emoji:sunrise-over-mountains'
import tigerFace from 'emoji:tiger-face'
import tornado from 'emoji:tornado'
import trophy from 'emoji:trophy'
import turtle from 'emoji:turtle'
import volcano from 'emoji:volcano'
import waterWave from 'emoji:water-wave'
import wolf from 'emoji:wolf'
import worldMap from 'emoji:world-map'

/** The pictures of the identity cards, from card 1 on. */
export const EMBLEMS = [
  crown,
  dragon,
  globeShowingAsiaAustralia,
  comet,
  milkyWay,
  eagle,
  snowCappedMountain,
  trophy,
  highVoltage,
  tornado,
  leopard,
  wolf,
  lion,
  owl,
  sunriseOverMountains,
  camel,
  fire,
  rocket,
  gemStone,
  shootingStar,
  compass,
  tigerFace,
  horseFace,
  shark,
  waterWave,
  volcano,
  rainbow,
  stopwatch,
  bullseye,
  fox,
  bat,
  rooster,
  honeybee,
  dolphin,
  camping,
  worldMap,
  hotBeverage,
  camera,
  cloudWithRain,
  snowflake,
  mapleLeaf,
  cherryBlossom,
  sunflower,
  bridgeAtNight,
  steamingBowl,
  briefcase,
  seedling,
  turtle,
  snail,
  sloth,
  catFace,
  hatchingChick,
  fourLeafClover,
  balloon,
  kite,
]
