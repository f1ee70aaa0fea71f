// Something authored that code looks up: configuration, a picture, a figure, a sound. The same path and class always
// give the same asset, and it lives as long as the game, so plain pointers to it may be kept.
#pragma once

#include <string>

#include "engine/reflect/class.h"

namespace engine {

class Asset : public Reflectable {
 public:
  using Self = Asset;
  using ReflectedSelf = Asset;
  using Super = Reflectable;
  static const Class& staticClass();
  const Class& classInfo() const override { return staticClass(); }

  const std::string& assetName() const { return assetName_; }  // the last part of its path
  const std::string& assetPath() const { return assetPath_; }

  // All fields are read and references point where they should.
  virtual void onFieldsRead() {}

 private:
  friend class Resources;
  std::string assetName_, assetPath_;
};

// A shipped text file, as it stands.
class TextFile : public Asset {
 public:
  CLASS(TextFile, Asset)
  std::string text;
};

}  // namespace engine
