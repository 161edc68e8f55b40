#pragma once

#include "engine/scene/Object.h"

namespace engine {

/// Something else than a graphic that is seen, and can give a copy its looks: figures, for example.
struct CopyableLook {
    virtual ~CopyableLook() = default;
    virtual void CopyTo(Object& other) const = 0;
};

/// Copies what is seen of a live object and all below it as it looks now, and nothing else: no buttons, no listeners,
/// nothing that the pointer could touch. For things that fly away while their original stays. The copy stands where the
/// original is seen.
Object& CopyLook(const Object& original, Object* parent);

}  // namespace engine
