// Shows a body of a component as features of an assembly have cut it. It stands beside the node of the whole body, and
// is seen instead of that one in a single place, and there also instead of what an assembly below has cut.
#pragma once

#include "QvVoObjects/Part/BodyNode.h"
#include "VOData/ScenePath.h"
#include "ky/Assembly/Assembly.h"

class WOxCutBodyNode : public QIxBodyNode
{
    TQU_META(WOxCutBodyNode)

public:
    // The place is that of the component's node, seen from the node of the assembly.
    static TQuRef<WOxCutBodyNode> Create(const TQuRef<KYxAssembly>& assembly, const KYxOccurrencePath& path,
                                         const TQuRef<KYxBody>& body, const VOxScenePath& place);

    WOxCutBodyNode(const TQuRef<KYxAssembly>& assembly, const KYxOccurrencePath& path, const TQuRef<KYxBody>& body,
                   const VOxScenePath& place);

    bool Shows(const KYxOccurrencePath& path, const TQuRef<KYxBody>& body, const VOxScenePath& place) const
    {
        return GetBody() == body && m_path == path && m_place == place;
    }
    const VOxScenePath& GetPlace() const { return m_place; }
    void Remove(); // what it stood for is seen again

    TQuRef<KYxFeature> GetFeature(uint32_t number) const override;

protected:
    VYxBODY GetPresentGeometry() const override;

private:
    struct Hidden
    {
        TQuRef<QIxBodyNode> node;
        SmartPtr<VOxAttribute> attribute; // of that node
    };

    void Hide(const TQuRef<QIxBodyNode>& other);
    bool IsAround(const WOxCutBodyNode& other) const; // its assembly shows that of the other one

    TQuRef<KYxAssembly> m_assembly;
    KYxOccurrencePath m_path;
    VOxScenePath m_place;
    std::vector<Hidden> m_hidden;
};
