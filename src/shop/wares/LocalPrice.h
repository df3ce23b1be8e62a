#pragma once
// Writes other prices as the store has written one: "9,98 €" beside "4,99 €".
//
//   const LocalPrice local(IAPManager::Instance().GetIAPPriceInfo(ware.SKUIndex), ware.DollarPrice);
//   label->SetString(local.Write(2 * local.Value()));
#include <string>

#include "shop/wares/StoreWaresInfo.h"

namespace shop {

class LocalPrice {
 public:
  LocalPrice(const IAPPriceStruct& told, float dollars);  // in dollars until the store has told its price

  double Value() const { return m_value; }
  std::string Write(double price) const;

 private:
  void ReadDigits(const std::string& written);

  double m_value = 0;
  std::string m_currency;
  bool m_hasDigits = false;
  int m_decimals = 0;
  std::string m_before, m_after, m_point, m_separator;
};

}  // namespace shop
