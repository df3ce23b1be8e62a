#include "storage/CloudRecords.h"

#include "storage/StorageManager.h"

namespace storage {
namespace {
void (*s_marker)(UserDataType) = nullptr;
}

void MarkForUpload(UserDataType type) {
  // What can't be read here must not take the place of what the cloud still has.
  if (s_marker && !StorageManager::Instance().IsClosed()) s_marker(type);
}

void SetUploadMarker(void (*marker)(UserDataType)) { s_marker = marker; }

}  // namespace storage
