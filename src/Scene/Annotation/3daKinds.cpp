/*
 * Ties each selectable type of annotation to its selection class, its code, its command and the
 * functions that construct the selection. MakeKind builds a row from the classes, so the class
 * that a row names is also the one that its three functions make. Find searches the rows by type,
 * and Of does the same for the annotation of a scene node. Both hand out pointers into the
 * constant table, which callers neither own nor free, or null when there is no row.
 */
#include "Scene/Annotation/3daKinds.h"

#include "Scene/Annotation/Resources.h"

#include <algorithm>

namespace {
// The lambdas capture nothing, which lets them turn into the plain function pointers of
// QVx3daKind. The type_info objects last as long as the program, so keeping their addresses is
// fine.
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
                // A target carries no picked point, hence the origin. The bare pointer passes to
                // the caller, unlike the counted ones of pick and choose.
                return new Selection(node, path, PkGePoint3d::kOrigin);
            },
            .choose = [](QVx3DAnnotationNode* node, const QExAbsPath& browserPath) -> SmartPtr<QVx3daSelection> {
                // Takes the constructor that works out the scene path from the browser path.
                return MakeCounted<Selection>(node, browserPath);
            }};
}

// A type may have only one row, since Find stops at the first. Codes may repeat: hole and thread
// notes share 0x5022E00 but open different commands, and both weld symbols share 0x5030200 and one
// class. So a code alone doesn't lead back to a single row.
const QVx3daKind kKinds[] = {
    MakeKind<QVx3daLinDimSelection, QVx3daDimSelection>(ZEx3daType::LinearDimension, 0x5021200,
                                                        ID_EDIT_ANNOTATED_DIMENSION),
    MakeKind<QVx3daAngDimSelection, QVx3daDimSelection>(ZEx3daType::AngularDimension, 0x5021600,
                                                        ID_EDIT_ANNOTATED_DIMENSION),
    MakeKind<QVx3daDiaDimSelection, QVx3daDimSelection>(ZEx3daType::DiameterDimension, 0x5021800,
                                                        ID_EDIT_ANNOTATED_DIMENSION),
    MakeKind<QVx3daRadDimSelection, QVx3daDimSelection>(ZEx3daType::RadiusDimension, 0x5021700,
                                                        ID_EDIT_ANNOTATED_DIMENSION),
    MakeKind<QVx3daHoleNoteSelection, QVx3daDimSelection>(ZEx3daType::HoleNote, 0x5022E00, ID_EDIT_ANNOTATED_DIMENSION),
    MakeKind<QVx3daThreadNoteSelection, QVx3daDimSelection>(ZEx3daType::ThreadNote, 0x5022E00, ID_EDIT_THREAD_NOTE),
    MakeKind<QVx3daGDTSelection, QVx3daSymSelection>(ZEx3daType::ToleranceFrame, 0x5021B00, ID_EDIT_TOLERANCE_FRAME),
    MakeKind<QVx3daSrfTxtSymSelection, QVx3daSymSelection>(ZEx3daType::SurfaceTexture, 0x5022B00,
                                                           ID_EDIT_SURFACE_TEXTURE),
    MakeKind<QVx3daDatumIdSelection, QVx3daSymSelection>(ZEx3daType::DatumIdentifier, 0x5023800,
                                                         ID_EDIT_DATUM_IDENTIFIER),
    MakeKind<QVx3daDatumTargetSelection, QVx3daSymSelection>(ZEx3daType::DatumTarget, 0x502F200, ID_EDIT_DATUM_TARGET),
    MakeKind<QVx3daLeaderTextSelection, QVx3daSymSelection>(ZEx3daType::LeaderText, 0x5021F00, ID_EDIT_ANNOTATION_TEXT),
    MakeKind<QVx3daTextSelection, QVx3daSymSelection>(ZEx3daType::GeneralNote, 0x502B100, ID_EDIT_GENERAL_NOTE),
    MakeKind<QVxWeldSymbolSelection, QVx3daSymSelection>(ZEx3daType::PlainWeldSymbol, 0x5030200, ID_EDIT_WELD_SYMBOL),
    MakeKind<QVxWeldSymbolSelection, QVx3daSymSelection>(ZEx3daType::SymbolOfWeld, 0x5030200, ID_EDIT_WELD_SYMBOL),
};
} // namespace

// A type without a row ends the search at std::end, which becomes null here and must not be read
// as a row.
const QVx3daKind* QVx3daKind::Find(ZEx3daType type)
{
    const auto* found = std::ranges::find(kKinds, type, &QVx3daKind::type);
    return found == std::end(kKinds) ? nullptr : found;
}

// A node without an annotation gives the same null as a type without a row, so callers need just
// one test.
const QVx3daKind* QVx3daKind::Of(const QVx3DAnnotationNode& node)
{
    return node.GetAnnotation() ? Find(node.GetAnnotation()->GetAnnotationType()) : nullptr;
}
