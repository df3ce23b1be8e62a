/*
 * Makes the pass known to the rest of the program: its table, its windows and icon, and how its
 * purchases are handled.
 */
#include "core/Register.h"
#include "activities/merge/pass/MergePassIcon.h"
#include "activities/merge/pass/UICtrlMergePassMain.h"
#include "config/TableFormat.h"
#include "ui/core/WindowList.h"

namespace activities {

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("MergePassTable", config::GameTable::MergePassTableAsset);
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<MergePassCell>();
  windows.Add<UICtrlMergePassMain>();
  windows.AddItem<MergePassIcon>();
});

const core::Registration<shop::PurchaseKinds> s_kinds([](shop::PurchaseKinds& kinds) {
  // Run supplies the text that is kept with a payment, and OnBought compares it with the stored
  // run when the payment is delivered. If the format of one changes, payments still under way no
  // longer match.
  const auto deliver = [](const shop::Purchase& purchase) {
    MergePassManager::Instance().OnBought(purchase);
  };
  const auto run = [](const shop::StoreWaresInfo&) { return MergePassManager::Run(); };
  const auto fail = [](const shop::StoreWaresInfo&, shop::PurchaseFrom, shop::PurchaseFailureReason reason) {
    MergePassManager::Instance().OnNotBought(reason);
  };
  kinds.Add(shop::EnStoreWaresType::MergePass, {.Deliver = deliver, .Run = run, .Failed = fail});
});

}  // namespace activities
