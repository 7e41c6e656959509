/*
 * Ties a document's unit to its fragment and its two parameter managers, and sets up a drawing as
 * the simplest such unit. The managers aren't members: they are helpers of the segment and are
 * looked up there.
 */
#include "ky/Component/DesignUnit.h"

#include "ky/Parameters/ParameterFolders.h"
#include "tqu/DumpRef.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(KYxDesignUnit, TQuIDed)
TQU_META_IMPL(KYxDrawing, KYxDesignUnit)

KYxDesignUnit::KYxDesignUnit() = default;
KYxDrawing::KYxDrawing() = default;

TQuRef<KYxDesignUnit> KYxDesignUnit::Of(const TQuDatabase& database)
{
    return database.MainSegment().FindFirst<KYxDesignUnit>();
}

TQuRef<KYxCustomParamMgr> KYxDesignUnit::GetCustomParamMgr() const
{
    return GetSegment()->FindHelper<KYxCustomParamMgr>();
}

TQuRef<KYxExternalParamMgr> KYxDesignUnit::GetExternalParamMgr() const
{
    return GetSegment()->FindHelper<KYxExternalParamMgr>();
}

void KYxDesignUnit::SetFragment(const TQuRef<KYxFragment>& fragment)
{
    // The unit must already lie in a segment, because the managers are created in it.
    m_fragment = fragment;
    TQuNew<KYxCustomParamMgr>(*GetSegment());
    TQuNew<KYxExternalParamMgr>(*GetSegment());
}

bool KYxDesignUnit::IsWhole() const
{
    // The link must hold both ways: the fragment has to name this very unit as its owner.
    return m_fragment && m_fragment->GetOwner().get() == this && GetCustomParamMgr() && GetExternalParamMgr();
}

// Transcripts name what is in a drawing by numbers, from 1 on: its own objects aren't counted.
TQuRef<KYxDrawing> KYxDrawing::Create(TQuDatabase& database)
{
    // Drawing, units and fragment take this number and the next two. Transcripts rely on such
    // numbers, so neither the start nor the order may change.
    constexpr uint32_t kFirstId = TQuSegment::kFirstFixedId + 0x80;
    TQuSegment& segment = database.MainSegment();
    const auto drawing = TQuNewFixed<KYxDrawing>(segment, kFirstId);
    const auto units = TQuNewFixed<KYxUnitManager>(segment, kFirstId + 1);
    const auto fragment = TQuNewFixed<KYxFragment>(segment, kFirstId + 2);
    fragment->BelongTo(drawing, units);
    drawing->SetFragment(fragment);
    return drawing;
}

std::vector<TQuDumpRef> KYxDesignUnit::Dump_Children(int relation, std::wstring& label) const
{
    std::vector<TQuDumpRef> children = TQuIDed::Dump_Children(relation, label);
    if (relation == Children) {
        // Nodes are taken out of the list, and the fragment is put in front of what remains.
        std::erase_if(children, [](const TQuDumpRef& child) { return bool(child.As<KYxNode>()); });
        if (GetFragment())
            children.insert(children.begin(), GetFragment());
    }
    return children;
}
