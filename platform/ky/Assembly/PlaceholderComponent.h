// Components that have no document: those that are only listed, such as grease or screws, and the welds of an assembly.
// No command makes them yet.
#pragma once

#include "KU/StyleFields.h"
#include "ky/Assembly/OccurrencePath.h"

// Hangs on the instance, and says what stands for the component.
class KYxPlaceholderComponent : public TQuIDed
{
    TQU_META(KYxPlaceholderComponent)

public:
    enum EKind : int // files hold the numbers
    {
        Virtual = 0,
        Welds = 1,
    };
    friend constexpr EKind TQuLast(EKind) { return Welds; }

    explicit KYxPlaceholderComponent(EKind kind = Virtual);

    // Empty for an instance that shows a document.
    static TQuRef<KYxPlaceholderComponent> Of(const TQuRef<KYxComponentInstance>& instance);
    static bool IsVirtual(const TQuRef<KYxComponentInstance>& instance);
    // Of the welds that the assembly itself has: it hangs on the assembly. Empty while they are made of the same.
    static TQuRef<KYxPlaceholderComponent> OfWelds(const KYxComponent& assembly);
    static bool IsWelds(const TQuRef<KYxComponentInstance>& instance);

    EKind GetKind() const { return m_kind; }
    const KUxStyleLink& GetMaterial() const { return m_material; } // a style of the assembly's document
    void SetMaterial(const KUxStyleLink& material) { m_material = material; }

private:
    TQuValue<EKind> m_kind{this, Virtual, "kind"};
    TQuValue<KUxStyleLink> m_material{this, {}, "material"};
};
