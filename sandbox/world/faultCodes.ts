/*
 * Searches a fixed table of fault codes and reshapes the matching rows into records for display.
 * Only the code and the Chinese description are searched; unit and severity play no part. The
 * table is not changed by a search, and results keep its order.
 */
import { matchesSearch } from './words'

type Row = [pCode: string, desccn: string, isSevere: boolean, unit: string]

const ROWS: Row[] = [
  ['P0107', '进气压力传感器电压过低', false, 'ECU'],
  ['P0108', '进气压力传感器电压过高', false, 'ECU'],
  ['P0112', '进气温度传感器电压过低', false, 'ECU'],
  ['P0113', '进气温度传感器电压过高', false, 'ECU'],
  ['P0117', '水温传感器电压过低', false, 'ECU'],
  ['P0118', '水温传感器电压过高', false, 'ECU'],
  ['P0122', '节气门位置传感器电压过低', true, 'ECU'],
  ['P0123', '节气门位置传感器电压过高', true, 'ECU'],
  ['P0131', '氧传感器信号电压过低', false, 'ECU'],
  ['P0201', '一缸喷油器电路开路', true, 'ECU'],
  ['P0202', '二缸喷油器电路开路', true, 'ECU'],
  ['P0217', '发动机水温过高，请停车冷却', true, 'ECU'],
  ['P0230', '燃油泵继电器电路故障', true, 'ECU'],
  ['P0335', '曲轴位置传感器无信号，无法启动', true, 'ECU'],
  ['P0351', '一缸点火线圈电路故障', true, 'ECU'],
  ['P0480', '散热风扇控制电路故障', false, 'ECU'],
  ['P0562', '电瓶电压过低', false, 'ECU'],
  ['C1021', '前轮轮速传感器信号异常', true, 'ABS'],
  ['C1023', '后轮轮速传感器信号异常', true, 'ABS'],
  ['B1101', '前轮胎压过低', false, 'TPMS'],
  ['U0155', '与仪表的通信中断', false, 'T-BOX'],
]

/** By a part of the code or of the description. */
export function findFaultCodes(searchText: string) {
  // The code doubles as `id`, so a code may stand in the table only once. Severity becomes a
  // label: P0122 gives '严重' and P0107 gives '一般'.
  return ROWS.filter(
    ([code, text]) => matchesSearch(code, searchText) || matchesSearch(text, searchText),
  ).map(([pCode, desccn, isSevere, faultsrcidStr]) => ({
    id: pCode,
    pCode,
    desccn,
    faultlevelStr: isSevere ? '严重' : '一般',
    faultsrcidStr,
  }))
}
