// A component of an assembly: a part or another assembly, which has a file of its own, in its place.
#pragma once

#include "WyKernel/Node.h"
#include "pkge232/BBox.h"
#include "pkge232/Geometry3d.h"

#include <memory>

class KYxAssembly;
class KYxComponent;
struct KYxDisplayMesh;

template <class Archive> void TQuFields(Archive& archive, PkGeMatrix3d& matrix) // of a place, not of a projection
{
    for (int row = 0; row < 3; ++row)
        archive(matrix(row, 0), matrix(row, 1), matrix(row, 2), matrix(row, 3));
}

class KYxComponentInstance : public KYxNode
{
    TQU_META(KYxComponentInstance)

public:
    KYxComponentInstance();

    TQuRef<KYxAssembly> GetOwner() const;
    uint32_t GetId() const { return GetNodeId(); } // as paths through assemblies are saved

    // What it shows. Empty while the file is missing: the instance then waits for it.
    const TQuRef<KYxComponent>& GetComponent() const { return m_component; }
    bool IsUnresolved() const { return !m_component; }
    // The component's document stays open as long as the instance shows it, or can come to show it again.
    void Resolve(const TQuRef<KYxComponent>& component, std::shared_ptr<const void> keepsOpen);

    // What is seen of it in a lightweight assembly, which doesn't load the component. Null otherwise.
    const std::shared_ptr<const KYxDisplayMesh>& GetDisplayMesh() const { return m_displayMesh; }
    void SetDisplayMesh(std::shared_ptr<const KYxDisplayMesh> mesh);

    // The whole path of its file.
    const std::wstring& GetFile() const { return m_file; }
    void SetFile(const std::wstring& file) { m_file = file; }
    void TakeFile(const std::wstring& file); // another one, after which it is called unless the user has named it
    const std::wstring& GetModelState() const { return m_modelState; } // empty: the active one
    void SetModelState(const std::wstring& name, uint32_t id = 0)
    {
        m_modelState = name;
        m_modelStateId = id;
    }
    uint32_t GetModelStateId() const { return m_modelStateId; } // the same under another name; 0: not known yet

    const PkGeMatrix3d& GetPosition() const { return m_position; } // from its coordinates to those of the assembly
    void SetPosition(const PkGeMatrix3d& position);
    BBox GetOwnBounds() const;                                                  // in its coordinates
    BBox GetBounds() const { return GetOwnBounds().TransformedBy(m_position); } // in the assembly

    bool IsSuppressed() const { return m_isSuppressed; } // it isn't seen, and nobody needs its file
    void Suppress(bool isSuppressed);
    bool IsGrounded() const { return m_isGrounded; } // no constraint moves it
    void Ground(bool isGrounded) { m_isGrounded = isGrounded; }

    // --- Files hold these for other programs
    bool IsAdaptive() const { return m_isAdaptive; } // follows what it is assembled to
    void EnableAdaptive(bool isAdaptive) { m_isAdaptive = isAdaptive; }
    bool IsFlexible() const { return m_isFlexible; } // an assembly whose parts move on their own in each place
    void EnableFlexible(bool isFlexible) { m_isFlexible = isFlexible; }
    bool IsReference() const { return m_isReference; } // bills of materials leave it out
    void SetReference(bool isReference) { m_isReference = isReference; }

    enum EOwnership : uint32_t // of what it shows; files hold the codes
    {
        NoOwnership = 0,
        SaveUnitOwnership = 1,  // the component is saved with the assembly
        ExclusiveOwnership = 2, // and stands nowhere else
    };
    friend constexpr EOwnership TQuLast(EOwnership) { return ExclusiveOwnership; }
    EOwnership GetOwnership() const { return m_ownership; }
    void SetOwnership(EOwnership ownership) { m_ownership = ownership; } // see ZOxDocumentChanges

    void ComponentChanged() // inside its own document
    {
        OnMemberChanged();
        TellDependents();
    }

    void Accept(KYxNodeVisitorWYKernel& visitor) override;
    bool IsDirectlySuppressed() const override { return m_isSuppressed; }
    bool IsWhole() const override;
    std::vector<TQuDumpRef> Dump_Children(int relation, std::wstring& label) const override; // its KYxComponentDef

private:
    TQuValue<TQuRef<KYxComponent>> m_component{this, {}, "component"};   // of another document: never saved
    TQuValue<std::shared_ptr<const KYxDisplayMesh>> m_displayMesh{this}; // read from its file
    TQuValue<std::wstring> m_file{this, {}, "file"};
    TQuValue<std::wstring> m_modelState{this, {}, "modelState"};
    TQuValue<uint32_t> m_modelStateId{this, 0, "modelStateId"};
    TQuValue<PkGeMatrix3d> m_position{this, {}, "position"};
    TQuValue<bool> m_isSuppressed{this, false, "isSuppressed"};
    TQuValue<bool> m_isAdaptive{this, false, "isAdaptive"};
    TQuValue<EOwnership> m_ownership{this, NoOwnership, "ownership"};
    TQuValue<bool> m_isGrounded{this, false, "isGrounded"};
    TQuValue<bool> m_isFlexible{this, false, "isFlexible"};
    TQuValue<bool> m_isReference{this, false, "isReference"};
    TQuValue<std::shared_ptr<const void>> m_keepsOpen{this};
};
