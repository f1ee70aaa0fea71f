/*
 * Copies, moves and ends callbacks whatever their signature. The inline bytes are copied raw, as
 * only trivially copyable functions are put there; others sit in one counted block that copies
 * share.
 */
#include "engine/run/callback.h"

#include <cstring>

namespace engine::detail {

AnyCallback::AnyCallback(const AnyCallback& other)
    : owner_(other.owner_), invoke_(other.invoke_), shared_(other.shared_) {
  std::memcpy(small_, other.small_, sizeof small_);
  if (shared_) ++shared_->users;
}

AnyCallback::AnyCallback(AnyCallback&& other) noexcept
    : owner_(other.owner_),
      invoke_(std::exchange(other.invoke_, nullptr)),
      shared_(std::exchange(other.shared_, nullptr)) {
  std::memcpy(small_, other.small_, sizeof small_);
}

AnyCallback& AnyCallback::operator=(AnyCallback other) noexcept {
  owner_ = other.owner_;
  invoke_ = other.invoke_;
  // The old block leaves with the parameter, whose destructor gives up its use.
  std::swap(shared_, other.shared_);
  std::memcpy(small_, other.small_, sizeof small_);
  return *this;
}

AnyCallback::~AnyCallback() {
  if (shared_ && --shared_->users == 0) delete shared_;
}

bool AnyCallback::sameMethod(const AnyCallback& other) const {
  // Bound keeps its method first, so the object behind it is not compared.
  return owner_ == other.owner_ && std::memcmp(small_, other.small_, sizeof(&AnyCallback::owner)) == 0;
}

}  // namespace engine::detail
