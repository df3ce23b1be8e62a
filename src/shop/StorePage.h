#pragma once
// The shop's page: what ShopManager has for sale, as tiles. Whoever draws it answers here.
#include "core/ServiceBase.h"
#include "shop/Shop.h"

namespace shop {

class StorePage : public core::ServiceBase<StorePage> {
 public:
  virtual bool Open(PurchaseFrom, Shop::Left) { return false; }  // see Shop::Open
};

}  // namespace shop
