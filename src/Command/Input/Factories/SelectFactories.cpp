// The selects that any command can have by name: each is set up to pick what a common task needs.
#include "Command/Input/Factories/Resources.h"
#include "Command/Input/Points/Resources.h"
#include "Command/Input/WAxSelect.h"
#include "Control/Dimension/Resources.h"
#include "JAx/Message.h"
#include "Scene/Annotation/3daFilter.h"
#include "Scene/Annotation/3daRecordSelections.h"
#include "Scene/Edit/FeaturePlacementPreviewSelection.h"
#include "Scene/Part/BodyFilter.h"
#include "Scene/Part/Collector/GeometryFilter.h"
#include "Scene/Part/EdgeFilter.h"
#include "Scene/Part/FaceFilter.h"
#include "Scene/Part/VertexFilter.h"
#include "Scene/Selector/FilterMaker.h"
#include "Scene/Sketch/SketchFilter.h"
#include "Scene/Sketch3D/Sketch3dFilter.h"
#include "Scene/Work/COGFilter.h"
#include "Scene/Work/WorkFeatureFilter.h"
#include "ZOUI/Interaction/InputFactory.h"
#include "ZOUI/Interaction/Interactor.h"

#include <span>

namespace {
using SelectKeys = WAxSelectFactories;
using Filters = std::span<const FilterMaker>;

struct SelectSetup
{
    const wchar_t* key;
    UINT prompt;
    UINT token;
    UINT description = 0; // 0: that of the token
    bool allowsMultiple = false;
    Filters filters = {};
    const wchar_t* toolbarItem = nullptr;
    std::optional<WAxSelectView::ESelectColor> color = {}; // none: that of every selection
    int basePriority = 0;
    bool takesBrowserSelections = false;
    uint32_t options = 0;
    bool isDisplayed = true; // even where no layout has a place for it
};

class SelectFactory : public WAxInputFactory
{
public:
    explicit SelectFactory(const SelectSetup& setup)
        : WAxInputFactory(WAxSelect::SelectTypeFactory(), setup.key), m_setup(setup)
    {
    }

    WAxInput* Create(WAxInteractor* interactor, const std::wstring& name) const override;

private:
    SelectSetup m_setup;
};

WAxInput* SelectFactory::Create(WAxInteractor* interactor, const std::wstring& name) const
{
    constexpr uint32_t kSelectToken = 9765;
    const std::wstring token = JAxUtil::LoadJAxMessage(m_setup.token);
    auto* select =
        new QVxWAxSelect(interactor, name, JAxUtil::LoadJAxMessage(m_setup.prompt), WAxToken(token, kSelectToken),
                         m_setup.key, m_setup.description ? JAxUtil::LoadJAxMessage(m_setup.description) : token);
    if (m_setup.takesBrowserSelections)
        select->ApplyBrowserSelectionFixes();
    select->SetOption(m_setup.options);
    if (m_setup.allowsMultiple)
        select->AllowMultiple(true);
    if (!m_setup.isDisplayed)
        select->DisplayOptions(0);
    for (const FilterMaker make : m_setup.filters)
        select->SelectionFilter()->Add(make());
    if (m_setup.color)
        select->GetInputView()->SetColor(*m_setup.color);
    select->GetInputView()->SetBasePriority(m_setup.basePriority);
    if (interactor && m_setup.toolbarItem)
        interactor->SynchronizeInputToMTBItem(m_setup.toolbarItem, select);
    return select;
}

// --- What can be picked ----------------------------------------------------------------------------------------------

constexpr FilterMaker kSolids[] = {MakeFilter<QIxBodyFilter, QIxBodyFilter::SolidBodies, true, false>};
constexpr FilterMaker kBodies[] = {MakeFilter<QIxBodyFilter, QIxBodyFilter::SolidAndSurfaceBodies, true, false>};
constexpr FilterMaker kEdges[] = {MakeFilter<QIxEdgeFilter, 87>, MakeFilter<YOxEdgeFilter, YOxEdgeFilter::Any>};
constexpr FilterMaker kLinearEdges[] = {MakeFilter<QIxEdgeFilter, 81>, MakeFilter<QIxViewTypeEdgeFilter, 273>};
constexpr FilterMaker kFaces[] = {MakeFilter<QIxFaceFilter, 447>, MakeFilter<YOxFaceFilter, YOxFaceFilter::Any>};
constexpr FilterMaker kPlanarFaces[] = {MakeFilter<QIxFaceFilter, 385>, MakeFilter<QIxViewTypeFaceFilter, 385>};
constexpr FilterMaker kPlanes[] = {MakeFilter<QIxFaceFilter, 385>, MakeFilter<QIxViewTypeFaceFilter, 385>,
                                   MakeFilter<QVxCOGWorkplaneFilter>, MakeFilter<QVxWorkplaneFilter>};
constexpr FilterMaker kRays[] = {MakeFilter<QIxEdgeFilter, 81>,          MakeFilter<QIxViewTypeEdgeFilter, 273>,
                                 MakeFilter<WUxCurveFilter, 1>,          MakeFilter<QIxEdgeFilter, 82>,
                                 MakeFilter<QIxViewTypeEdgeFilter, 82>,  MakeFilter<QVxWorkaxisFilter>,
                                 MakeFilter<QIxFaceFilter, 386>,         MakeFilter<QIxFaceFilter, 388>,
                                 MakeFilter<QIxViewTypeFaceFilter, 386>, MakeFilter<QIxViewTypeFaceFilter, 388>,
                                 MakeFilter<YOxFaceFilter, 199>,         MakeFilter<J4xCurveFilter, 1>};
constexpr FilterMaker kCenterlines[] = {MakeFilter<WUxCurveFilter, 1>, MakeFilter<QVxWorkaxisFilter>};
constexpr FilterMaker kTerminators[] = {MakeFilter<QIxFaceFilter, 447>, MakeFilter<QIxViewTypeFaceFilter, 447>,
                                        MakeFilter<QVxCOGWorkplaneFilter>, MakeFilter<QVxWorkplaneFilter>};
constexpr FilterMaker kExtrudeTerminators[] = {
    MakeFilter<QIxFaceFilter, 447>, MakeFilter<QIxViewTypeFaceFilter, 447>, MakeFilter<QVxCOGWorkplaneFilter>,
    MakeFilter<QVxWorkplaneFilter>, MakeFilter<WUxPointFilter, 8>,          MakeFilter<J4xPointFilter, 8>,
    MakeFilter<QVxWorkpointFilter>, MakeFilter<QIxVertexFilter, 10>,        MakeFilter<QIxEdgeMidpointFilter, 47>};
constexpr FilterMaker kHoleTerminators[] = {MakeFilter<QVxWorkplaneFilter>, MakeFilter<QIxFaceFilter, 63>};
constexpr FilterMaker kVertices[] = {MakeFilter<QIxVertexFilter, 10>, MakeFilter<QIxViewTypeVertexFilter, 10>};
constexpr FilterMaker kHoleDimensions[] = {MakeFilter<QVxFeaturePlacementPreviewSelectFilterItem>};
constexpr FilterMaker kDatums[] = {MakeFilter<QVx3daDatumFilter>, MakeFilter<QVx3daDatumIdFilter>,
                                   MakeFilter<QVx3daDatumTargetFilter>};

// --- The factories ---------------------------------------------------------------------------------------------------

// Where no filter is named, the command adds its own.
const SelectFactory WAxSelectDefaultFactory({.key = SelectKeys::c_strDefault,
                                             .prompt = MSG_INPUT_PICK_OBJECT,
                                             .token = MSG_INPUT_OBJECT}),

    WAxSelectBodyFactory({.key = SelectKeys::c_strBody,
                          .prompt = MSG_INPUT_PICK_SOLID,
                          .token = MSG_INPUT_SOLID,
                          .filters = kSolids,
                          .color = WAxSelectView::ThirdColor,
                          .basePriority = 1,
                          .takesBrowserSelections = true}),
    WAxSelectBodiesFactory({.key = SelectKeys::c_strBodies,
                            .prompt = MSG_INPUT_PICK_SOLIDS,
                            .token = MSG_INPUT_SOLIDS,
                            .allowsMultiple = true,
                            .filters = kSolids,
                            .toolbarItem = L"COMMON_SELECTSOLID",
                            .color = WAxSelectView::ThirdColor,
                            .basePriority = 1}),
    WAxSelectSolidOrSurfBodyFactory({.key = SelectKeys::c_strSolidorSurfBody,
                                     .prompt = MSG_INPUT_PICK_BODY,
                                     .token = MSG_INPUT_BODY,
                                     .filters = kBodies,
                                     .basePriority = 1}),

    WAxSelectEdgeFactory({.key = SelectKeys::c_strEdge,
                          .prompt = MSG_INPUT_PICK_EDGE,
                          .token = MSG_INPUT_EDGE,
                          .filters = kEdges,
                          .toolbarItem = L"COMMON_SELECTEDGE"}),
    WAxSelectEdgesFactory({.key = SelectKeys::c_strEdges,
                           .prompt = MSG_INPUT_PICK_EDGES,
                           .token = MSG_INPUT_EDGES,
                           .allowsMultiple = true,
                           .filters = kEdges,
                           .toolbarItem = L"COMMON_SELECTEDGE"}),
    WAxSelectEdgeLinearFactory({.key = SelectKeys::c_strEdgeLinear,
                                .prompt = MSG_INPUT_PICK_LINEAR_EDGE,
                                .token = MSG_INPUT_LINEAR_EDGE,
                                .filters = kLinearEdges,
                                .toolbarItem = L"COMMON_SELECTREFERENCE"}),
    WAxSelectEdgesLinearFactory({.key = SelectKeys::c_strEdgesLinear,
                                 .prompt = MSG_INPUT_PICK_LINEAR_EDGES,
                                 .token = MSG_INPUT_LINEAR_EDGES,
                                 .allowsMultiple = true,
                                 .filters = kLinearEdges}),

    WAxSelectFaceFactory({.key = SelectKeys::c_strFace,
                          .prompt = MSG_INPUT_PICK_FACE,
                          .token = MSG_INPUT_FACE,
                          .filters = kFaces,
                          .toolbarItem = L"COMMON_SELECTFACE"}),
    WAxSelectFacesFactory({.key = SelectKeys::c_strFaces,
                           .prompt = MSG_INPUT_PICK_FACES,
                           .token = MSG_INPUT_FACES,
                           .allowsMultiple = true,
                           .filters = kFaces,
                           .toolbarItem = L"COMMON_SELECTFACE"}),
    WAxSelectFacePlanarFactory({.key = SelectKeys::c_strFacePlanar,
                                .prompt = MSG_INPUT_PICK_PLANAR_FACE,
                                .token = MSG_INPUT_PLANAR_FACE,
                                .filters = kPlanarFaces,
                                .toolbarItem = L"COMMON_SELECTFACE"}),
    WAxSelectFacesPlanarFactory({.key = SelectKeys::c_strFacesPlanar,
                                 .prompt = MSG_INPUT_PICK_PLANAR_FACES,
                                 .token = MSG_INPUT_PLANAR_FACES,
                                 .allowsMultiple = true,
                                 .filters = kPlanarFaces,
                                 .toolbarItem = L"COMMON_SELECTFACE"}),
    WAxSelectPlanarFactory({.key = SelectKeys::c_strPlanar,
                            .prompt = MSG_INPUT_PICK_PLANE,
                            .token = MSG_INPUT_PLANE,
                            .filters = kPlanes,
                            .toolbarItem = L"COMMON_SELECTPLANE"}),
    WAxSelectPlanarsFactory({.key = SelectKeys::c_strPlanars,
                             .prompt = MSG_INPUT_PICK_PLANES,
                             .token = MSG_INPUT_PLANES,
                             .allowsMultiple = true,
                             .filters = kPlanes}),
    WAxSelectTSplineEntityFactory({.key = SelectKeys::c_strTSplineEntity,
                                   .prompt = MSG_INPUT_PICK_FREEFORM,
                                   .token = MSG_INPUT_FREEFORM}),

    WAxSelectRayFactory(
        {.key = SelectKeys::c_strRay, .prompt = MSG_INPUT_PICK_RAY, .token = MSG_INPUT_RAY, .filters = kRays}),
    WAxSelectRaysFactory({.key = SelectKeys::c_strRays,
                          .prompt = MSG_INPUT_PICK_RAYS,
                          .token = MSG_INPUT_RAYS,
                          .allowsMultiple = true,
                          .filters = kRays}),
    WAxSelectCenterlineFactory({.key = SelectKeys::c_strCenterline,
                                .prompt = MSG_INPUT_PICK_CENTERLINE,
                                .token = MSG_INPUT_CENTERLINE,
                                .description = MSG_INPUT_ABOUT_CENTERLINE,
                                .filters = kCenterlines,
                                .toolbarItem = L"COMMON_SELECTAXIS"}),
    WAxSelectVectorFactory({.key = SelectKeys::c_strVector, .prompt = MSG_PICK_DIRECTION, .token = MSG_PICK_DIRECTION}),

    WAxSelectTerminatorToFactory({.key = SelectKeys::c_strTerminatorTo,
                                  .prompt = MSG_INPUT_PICK_END,
                                  .token = MSG_INPUT_END,
                                  .description = MSG_INPUT_ABOUT_END,
                                  .filters = kTerminators,
                                  .toolbarItem = L"COMMON_SELECTTERMINATORSOLID"}),
    WAxSelectExtrudeTerminatorToFactory({.key = SelectKeys::c_strExtrudeTerminatorTo,
                                         .prompt = MSG_INPUT_PICK_END,
                                         .token = MSG_INPUT_END,
                                         .description = MSG_INPUT_ABOUT_END,
                                         .filters = kExtrudeTerminators}),
    WAxSelectTerminatorFromFactory({.key = SelectKeys::c_strTerminatorFrom,
                                    .prompt = MSG_INPUT_PICK_START,
                                    .token = MSG_INPUT_START,
                                    .description = MSG_INPUT_ABOUT_START,
                                    .filters = kTerminators}),
    WAxSelectHoleTerminatorToFactory({.key = SelectKeys::c_strHoleTerminatorTo,
                                      .prompt = MSG_INPUT_PICK_END,
                                      .token = MSG_INPUT_END,
                                      .description = MSG_INPUT_ABOUT_END,
                                      .filters = kHoleTerminators}),

    WAxSelectVerticesFactory({.key = SelectKeys::c_strVertices,
                              .prompt = MSG_INPUT_PICK_VERTICES,
                              .token = MSG_INPUT_VERTICES,
                              .allowsMultiple = true,
                              .filters = kVertices,
                              .toolbarItem = L"COMMON_SELECTPOINT"}),
    WAxSelectVertexFactory({.key = SelectKeys::c_strVertex,
                            .prompt = MSG_INPUT_PICK_VERTEX,
                            .token = MSG_INPUT_VERTEX,
                            .filters = kVertices,
                            .toolbarItem = L"COMMON_SELECTPOINT"}),
    WAxSelectHoleCenterPointsFactory({.key = SelectKeys::c_strHoleCenterPoints,
                                      .prompt = MSG_INPUT_PICK_HOLE_CENTERS,
                                      .token = MSG_INPUT_HOLE_CENTERS,
                                      .toolbarItem = L"COMMON_SELECTPOINT"}),
    WAxSelectHolePointsFactory({.key = SelectKeys::c_strPoints,
                                .prompt = MSG_INPUT_PICK_HOLE_CENTERS,
                                .token = MSG_INPUT_HOLE_CENTERS,
                                .toolbarItem = L"COMMON_SELECTPOINT"}),
    WAxSelectPointFactory({.key = SelectKeys::c_strPoint,
                           .prompt = MSG_INPUT_PICK_POINT,
                           .token = MSG_INPUT_POINT,
                           .toolbarItem = L"COMMON_SELECTPOINT"}),
    WAxSelectHoleDimensionFactory({.key = SelectKeys::c_strHoleDimension,
                                   .prompt = MSG_PICK_PREVIEW_DIMENSION,
                                   .token = MSG_INPUT_HOLE_DIMENSION,
                                   .filters = kHoleDimensions}),

    WAxSelectFeatureToPatternFactory({.key = SelectKeys::c_strFeatureForPattern,
                                      .prompt = MSG_INPUT_PATTERN_FEATURES,
                                      .token = MSG_INPUT_PATTERN_FEATURES}),
    WAxSelectWorkFeatureToPatternFactory({.key = SelectKeys::c_strWorkFeaturesForPattern,
                                          .prompt = MSG_INPUT_PATTERN_FEATURES,
                                          .token = MSG_INPUT_PATTERN_FEATURES}),
    WAxSelectDatumsFactory({.key = SelectKeys::c_strDatums,
                            .prompt = MSG_INPUT_PICK_DATUMS,
                            .token = MSG_INPUT_DATUMS,
                            .allowsMultiple = true,
                            .filters = kDatums,
                            .options = QVxSelectorState::PublishedSelector | QVxSelectorState::UsePreSelection,
                            .isDisplayed = false});
} // namespace
