// Most of Europe writes the currency behind, and some have no cents.
#include "shop/wares/LocalPrice.h"

#include <gtest/gtest.h>

namespace {

TEST(LocalPriceTest, WritesWhatSomethingCostBeforeAsTheStoreWritesPrices) {
  const struct {
    const char* told;
    double value;
    const char* twiceThat;
  } cases[] = {
      {"", 0, "$9.98"},  // none yet
      {"$4.99", 4.99, "$9.98"},
      {"R$ 12.50", 12.5, "R$ 25.00"},
      {"4,99 €", 4.99, "9,98 €"},
      {"0,49 €", 0.49, "0,98 €"},
      {"￥480", 480, "￥960"},
      {"Rp 79.000", 79000, "Rp 158.000"},
      {"₹1,299.00", 1299, "₹2,598.00"},
      {"1 290,00 ₽", 1290, "2 580,00 ₽"},
      {"٤٫٩٩ US$", 4.99, "USD 9.98"},
  };
  for (const auto& [told, value, twiceThat] : cases) {
    const shop::LocalPrice local({.PriceString = told, .RealLocalPrice = value, .IsoCurrencyCode = "USD"},
                                 4.99f);
    EXPECT_EQ(local.Write(2 * local.Value()), twiceThat);
  }
}

}  // namespace
