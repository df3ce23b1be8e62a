#pragma once
// Where each event icon stands on the home page: for players who see adverts, and for those who buy.
#include "config/Table.h"

namespace home {

struct HomePageIconData {
  int ID = 0;  // enIconType
  std::string PrefabName;
  int ADOrder = 0;      // from the top; -1: the icon isn't there
  int ADPosSymbol = 0;  // 0 the left side, else the right one
  int ADPriority = 1;
  float ADCD = 0;  // seconds between two of its idle movements
  float ADRefreshWaitTime = 0;
  int PurchaseOrder = 0, PurchasePosSymbol = 0, PurchasePriority = 1;
  float PurchaseCD = 0, PurchaseRefreshWaitTime = 0;
  FIELDS(ID, PrefabName, ADOrder, ADPosSymbol, ADPriority, ADCD, ADRefreshWaitTime, PurchaseOrder,
         PurchasePosSymbol, PurchasePriority, PurchaseCD, PurchaseRefreshWaitTime)

  int GetOrder(bool purchase) const { return purchase ? PurchaseOrder : ADOrder; }
  int GetPosSymbol(bool purchase) const { return purchase ? PurchasePosSymbol : ADPosSymbol; }
  int GetPriority(bool purchase) const { return purchase ? PurchasePriority : ADPriority; }
  float GetCD(bool purchase) const { return purchase ? PurchaseCD : ADCD; }
  float GetRefreshWaitTime(bool purchase) const {
    return purchase ? PurchaseRefreshWaitTime : ADRefreshWaitTime;
  }
};
using HomePageIconTable = config::Table<HomePageIconData>;

}  // namespace home

namespace config::GameTable {
inline home::HomePageIconTable HomePageIconTableAsset;
}
