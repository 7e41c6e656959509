// Whether an assembly shows components without their geometry. What depends on that waits for the full state.
#pragma once

class KYxComponent;

namespace kyx {
bool IsLightweight(const KYxComponent& component); // some component is only shown; false for parts
}
