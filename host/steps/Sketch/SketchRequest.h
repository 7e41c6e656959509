// The change request with which scenarios draw sketches.
#pragma once

#include "ZOSrv/ChangeRequest.h"
#include "ky/Sketch/PlanarSketch.h"
#include "ky/Sketch3d/Sketch3d.h"

class SketchRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(SketchRequest)

public:
    enum class EWhat : int32_t // transcripts hold the numbers
    {
        Sketch,
        Point,
        Line,
        Circle,
        Arc,
        Constraint,
        Dimension,
        SpaceSketch,
        Spline,
        Handle,
    };

    struct Definition
    {
        EWhat what = EWhat::Sketch;
        TQuRef<KYxFeature> sketch{};          // that is drawn in; empty: the newest
        std::wstring plane{};                 // the name of a work plane, for a new sketch
        KYxWorkReference face{};              // of a body, instead of that
        std::vector<PkGePoint3d> places{};    // in the sketch; of a dimension its text's
        double radius = 0;                    // of a circle
        uint32_t type = 0;                    // of a constraint or dimension
        std::vector<std::wstring> geometry{}; // that these bind, by name; the spline of a handle
        std::wstring text{};                  // the dimension's expression
        bool scales = false;                  // what was drawn by eye, when that is its first size
        bool isByEye = false;                 // a hand has put it there
    };

    SketchRequest() : SketchRequest(Definition()) {}
    explicit SketchRequest(Definition definition);

    // In a plane or in space. Empty without one.
    static TQuRef<KYxFeature> FindNewest(const ZOxSceneDoc& document);
    static TQuRef<KYxFeature> FindSketch(const ZOxSceneDoc& document); // the one that is edited, or else the newest

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    size_t CountPlaces() const; // that it needs at least
    template <class Sketch> JAxResult Change(Sketch& sketch);
    template <class Sketch> JAxResult Draw(Sketch& sketch);
    template <class Sketch> JAxResult Bind(Sketch& sketch);

    Definition m_definition;
};
