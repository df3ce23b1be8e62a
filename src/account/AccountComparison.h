#pragma once
// What is shown of players between whom somebody chooses.
namespace account {

struct AccountBasicInfo {
  int GoldCount = 0, MaxLevel = 1;
  bool IsTaken = false;  // somebody plays there, or is about to: the cloud has a record of him
  bool HasData() const { return GoldCount > 0 || MaxLevel > 1; }  // or nobody has played yet
};

}  // namespace account
