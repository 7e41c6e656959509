// Puts a drawing into a sketch. The transcript holds what is drawn, since the file may be gone when it is replayed.
#pragma once

#include "ZOSrv/ChangeRequest.h"
#include "ky/Sketch/PlanarSketch.h"

class InsertDrawingRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(InsertDrawingRequest)

public:
    struct Definition
    {
        TQuRef<KYxPlanarSketch> sketch{};
        PkGePoint3d corner{}; // where the drawing's lower left corner lies, from which everything is measured

        struct Line
        {
            PkGePoint3d start, end;
        };
        struct Circle
        {
            PkGePoint3d center;
            double radius = 0;
        };
        std::vector<Line> lines{};
        std::vector<Circle> circles{};
        std::vector<PkGePoint3d> points{};

        bool joinsEnds = true;
        bool constrains = false; // horizontal and vertical lines, when their ends are joined
        bool isBlock = false;
    };

    InsertDrawingRequest() : InsertDrawingRequest(Definition()) {}
    explicit InsertDrawingRequest(Definition definition);

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    void Draw(KYxPlanarSketch& sketch, const PkGePoint3d& corner) const;

    Definition m_definition;
};
