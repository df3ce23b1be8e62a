/*
 * Compiles the int, float and text lists once for all users.
 */
#include "storage/StorageList.h"

namespace storage {

template class StorageList<int>;
template class StorageList<float>;
template class StorageList<std::string>;

}  // namespace storage
