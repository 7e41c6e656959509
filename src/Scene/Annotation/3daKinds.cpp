#include "Scene/Annotation/3daKinds.h"

#include <algorithm>

namespace {
template <class Selection, class Base>
constexpr QVx3daKind MakeKind(ZEx3daType type, KUx::ObjectTypeEnum code, UINT dialog)
{
    return {.type = type,
            .code = code,
            .dialog = dialog,
            .selection = &typeid(Selection),
            .base = &typeid(Base),
            .pick = [](QVx3DAnnotationNode* node, const VOxScenePath& path, const PkGePoint3d& point)
                -> SmartPtr<QVx3daSelection> { return MakeCounted<Selection>(node, path, point); },
            .generate = [](QVx3DAnnotationNode* node, const VOxScenePath& path) -> QVx3daSelection* {
                return new Selection(node, path, PkGePoint3d::kOrigin);
            },
            .choose = [](QVx3DAnnotationNode* node, const QExAbsPath& browserPath) -> SmartPtr<QVx3daSelection> {
                return MakeCounted<Selection>(node, browserPath);
            }};
}

const QVx3daKind kKinds[] = {
    MakeKind<QVx3daLinDimSelection, QVx3daDimSelection>(ZEx3daType::LinearDimension, 0x5021200, 31517),
    MakeKind<QVx3daAngDimSelection, QVx3daDimSelection>(ZEx3daType::AngularDimension, 0x5021600, 31517),
    MakeKind<QVx3daDiaDimSelection, QVx3daDimSelection>(ZEx3daType::DiameterDimension, 0x5021800, 31517),
    MakeKind<QVx3daRadDimSelection, QVx3daDimSelection>(ZEx3daType::RadiusDimension, 0x5021700, 31517),
    MakeKind<QVx3daHoleNoteSelection, QVx3daDimSelection>(ZEx3daType::HoleNote, 0x5022E00, 31517),
    MakeKind<QVx3daThreadNoteSelection, QVx3daDimSelection>(ZEx3daType::ThreadNote, 0x5022E00, 32969),
    MakeKind<QVx3daGDTSelection, QVx3daSymSelection>(ZEx3daType::ToleranceFrame, 0x5021B00, 30814),
    MakeKind<QVx3daSrfTxtSymSelection, QVx3daSymSelection>(ZEx3daType::SurfaceTexture, 0x5022B00, 30407),
    MakeKind<QVx3daDatumIdSelection, QVx3daSymSelection>(ZEx3daType::DatumIdentifier, 0x5023800, 29964),
    MakeKind<QVx3daDatumTargetSelection, QVx3daSymSelection>(ZEx3daType::DatumTarget, 0x502F200, 30035),
    MakeKind<QVx3daLeaderTextSelection, QVx3daSymSelection>(ZEx3daType::LeaderText, 0x5021F00, 31495),
    MakeKind<QVx3daTextSelection, QVx3daSymSelection>(ZEx3daType::GeneralNote, 0x502B100, 31507),
    MakeKind<QVxWeldSymbolSelection, QVx3daSymSelection>(ZEx3daType::PlainWeldSymbol, 0x5030200, 30239),
    MakeKind<QVxWeldSymbolSelection, QVx3daSymSelection>(ZEx3daType::SymbolOfWeld, 0x5030200, 30239),
};
} // namespace

const QVx3daKind* QVx3daKind::Find(ZEx3daType type)
{
    const auto* found = std::ranges::find(kKinds, type, &QVx3daKind::type);
    return found == std::end(kKinds) ? nullptr : found;
}

const QVx3daKind* QVx3daKind::Of(const QVx3DAnnotationNode& node)
{
    return node.GetAnnotation() ? Find(node.GetAnnotation()->GetAnnotationType()) : nullptr;
}
