/*
 * Fills the table of kinds from the registrations at the first look-up and searches it in order,
 * so the first entry for a type wins.
 */
#include "shop/purchase/PurchaseKinds.h"

#include <algorithm>

namespace shop {

const PurchaseKind* PurchaseKinds::Find(EnStoreWaresType type) {
  static const PurchaseKinds all = [] {
    PurchaseKinds kinds;
    core::Registration<PurchaseKinds>::FillAll(kinds);
    return kinds;
  }();
  const auto kind = std::find_if(all.m_kinds.begin(), all.m_kinds.end(),
                                 [=](const auto& each) { return each.first == type; });
  return kind == all.m_kinds.end() ? nullptr : &kind->second;
}

}  // namespace shop
