#pragma once
// The player's accounts at services outside the game, by which the progress can be had on other phones; one for each
// service.
//
//   const ChannelAccountInfo* account = LinkedAccountsData::Instance().GetChannelAccount(LoginChannelType::facebook);
//   if (account && account->is_bound_to_device) ...
#include "app/device/SignInChannel.h"
#include "storage/StorageModule.h"

namespace account {

using app::LoginChannelType;

struct ChannelAccountInfo : storage::Record {
  storage::StorageField<int> channel_type{this, "channel_type", 1};  // a LoginChannelType
  storage::StorageField<std::string> name{this, "name", 2}, uid{this, "uid", 3}, email{this, "email", 4};
  storage::StorageField<std::string> head_url{this, "head_url", 5};  // of the picture there
  // Read by no feature any more; players have it.
  storage::StorageField<int64_t> last_login_time{this, "last_login_time", 6};     // seconds since 1970
  storage::StorageField<std::string> qn_uid{this, "qn_uid", 8};                   // the player it leads to,
  storage::StorageField<bool> is_bound_to_device{this, "is_bound_to_device", 7};  // who is this phone's own
};

struct LinkedAccountsData : storage::StorageModule<LinkedAccountsData> {
  static constexpr auto ModuleKey = "LinkedAccountsData";
  storage::StorageList<ChannelAccountInfo> accounts{this, "accounts", 1};
  storage::StorageField<int> version{this, "version", 2};

  void InitializeAndMigrateOldData();  // takes over what earlier versions kept elsewhere; once a run

  const ChannelAccountInfo* GetChannelAccount(LoginChannelType channel) const;  // null when there is none
  bool IsChannelLinked(LoginChannelType channel) const { return GetChannelAccount(channel); }
  bool IsLinkedBeside(LoginChannelType channel) const;        // the progress can be had by another one, too
  std::string GetChannelUid(LoginChannelType channel) const;  // empty when there is none
  std::string GetChannelHeadUrl(LoginChannelType channel) const;  // the same; for player::HeadPictures
  void SetChannelAccount(LoginChannelType channel, const app::SignedInPerson& person, bool isBoundToDevice,
                         const std::string& player);
  void RemoveChannel(LoginChannelType channel);

 private:
  ChannelAccountInfo& Edit(LoginChannelType channel);
};

}  // namespace account
