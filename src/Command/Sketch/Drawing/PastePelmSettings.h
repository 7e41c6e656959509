// How the user wants pasted drawings to be read. Kept as long as the application runs.
#pragma once

#include "QvSrv/Sketch/KdrInterfaces.h"

struct QVxPastePelmSettings
{
    struct Ends
    {
        bool join;      // lines that meet share a point
        bool constrain; // horizontal and vertical lines stay so; only with joined ends
    };

    QVxDrawingUnits drawingUnits = QVxDrawingUnits::Millimetre; // of the drawing that was pasted last
    QVxDrawingUnits chosenUnits = QVxDrawingUnits::Millimetre;
    bool usesChosenUnits = false;
    Ends inDrawings{false, false};
    Ends inOthers{true, false};
    bool isIntoDrawing = true; // the document into which is pasted
    bool keepsConstraints = false;
    bool hasConstraints = false; // the drawing that was pasted last
    bool isBlock = false;

    QVxDrawingUnits GetUnits() const { return usesChosenUnits ? chosenUnits : drawingUnits; }
    Ends& GetEnds() { return isIntoDrawing ? inDrawings : inOthers; }

    static QVxPastePelmSettings& Get();
};
