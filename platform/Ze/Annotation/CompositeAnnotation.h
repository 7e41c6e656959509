// What gathers annotations, or faces that they refer to. None of these has a picture of its own.
#pragma once

#include "Ze/Annotation/3DAnnotation.h"

// Annotations that move together, such as a tolerance frame with its note. One belongs to one composite at most.
class ZEx3DCompositeAnnotation : public KYxFollower
{
    TQU_META(ZEx3DCompositeAnnotation)

public:
    ZEx3DCompositeAnnotation();

    // Of two annotations or more. Those that are in another composite leave it. Without a name it gets one.
    static JAxResult Create(KYxComponent& component, const std::wstring& name,
                            const std::vector<TQuRef<ZEx3DAnnotation>>& members);

    std::vector<TQuRef<ZEx3DAnnotation>> GetMembers() const; // that there are, in their order
    // Deletes one that has lost so many members that nothing is left to move together.
    static void DeleteIfAlone(const TQuRef<ZEx3DCompositeAnnotation>& composite);

    std::wstring Describe() const override;

protected:
    void Follow() override {}

private:
    TQuVector<TQuRef<ZEx3DAnnotation>> m_members{this, "members"};
};

// --- Records: no command makes them yet ------------------------------------------------------------------------------

class ZEx3daDatumCollector : public KYxFollower
{
    TQU_META(ZEx3daDatumCollector)

public:
    ZEx3daDatumCollector();

    const std::vector<TQuRef<ZEx3DAnnotation>>& GetDatums() const { return m_datums; }
    void SetDatums(const std::vector<TQuRef<ZEx3DAnnotation>>& datums) { m_datums = datums; }
    bool HasDatumId() const; // and not only targets

protected:
    void Follow() override {}

private:
    TQuVector<TQuRef<ZEx3DAnnotation>> m_datums{this, "datums"};
};

class ZEx3daDRF : public KYxFollower // a datum reference frame
{
    TQU_META(ZEx3daDRF)

public:
    ZEx3daDRF();

protected:
    void Follow() override {}
};

class ZEx3daToleranceFeature : public KYxFollower // faces that tolerances mean together
{
    TQU_META(ZEx3daToleranceFeature)

public:
    ZEx3daToleranceFeature();

    // That the annotation tells of; empty: of none.
    static TQuRef<ZEx3daToleranceFeature> Of(const TQuRef<ZEx3DAnnotation>& annotation);

    const std::vector<KYxWorkReference>& GetFaces() const { return m_faces; }

    // --- For other modules
    void SetFaces(const std::vector<KYxWorkReference>& faces) { m_faces = faces; }
    void SetAnnotations(const std::vector<TQuRef<ZEx3DAnnotation>>& annotations) { m_annotations = annotations; }

protected:
    void Follow() override {}

private:
    TQuValue<std::vector<KYxWorkReference>> m_faces{this, {}, "faces"};
    TQuVector<TQuRef<ZEx3DAnnotation>> m_annotations{this, "annotations"};
};
