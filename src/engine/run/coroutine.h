// What routines and tasks have in common: whom they belong to, and which parameters they may take.
#pragma once

#include <string_view>
#include <type_traits>

#include "engine/base/entity.h"

namespace engine::detail {

// From the first argument, which for a method is its object.
template <class First>
Owner coroutineOwner(const First& first) {
  if constexpr (std::is_convertible_v<const First*, const Entity*>)
    return &first;
  else if constexpr (std::is_convertible_v<const First&, const Entity*> && !std::is_null_pointer_v<First>) {
    const Owner owner = first;
    return owner == Owner(Ref<Entity>()) ? unowned : owner;  // an argument left empty is nobody
  } else
    return unowned;
}

template <class T>
constexpr bool borrowed = std::is_reference_v<T> || std::is_same_v<std::remove_cv_t<T>, std::string_view>;

// A method's object looks like a reference in first place; texts, containers and numbers cannot be one. Nor may a
// lambda, whose class is incomplete here: it is gone after the line that starts it, and its captures with it.
template <class T>
concept ObjectOfMethod = std::is_lvalue_reference_v<T> && std::is_class_v<std::remove_reference_t<T>> && !requires {
  typename std::remove_reference_t<T>::value_type;
} && requires { sizeof(std::remove_reference_t<T>); };

// What the caller lends is gone after the first wait.
template <class... Parameters>
constexpr bool keepsItsParameters = true;
template <class First, class... Rest>
constexpr bool keepsItsParameters<First, Rest...> =
    (!borrowed<First> || ObjectOfMethod<First>) && !(borrowed<Rest> || ...);

}  // namespace engine::detail
