#pragma once
// All that changes while it lives reaches the disk in one commit, even where something in between asks for one:
//
//   const storage::OneCommit together;
//   user.ResetLocalUserDatas();
//   user.SetUserInfo(token, uid);
namespace storage {

struct OneCommit {
  OneCommit();
  ~OneCommit();
  OneCommit(const OneCommit&) = delete;
};

}  // namespace storage
