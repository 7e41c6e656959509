// What plane sketches of a model hold, beside geometry and constraints.
#pragma once

#include "ky/Sketch/RigidSetInstance2.h"
#include "ky/Text/Picture.h"
#include "ky/Text/String.h"

class KYxSketchUtil
{
public:
    static std::vector<TQuRef<KYxString>> GetText(const KYxPlanarSketch& sketch);
    static std::vector<TQuRef<KYxPicture>> GetPictures(const KYxPlanarSketch& sketch);
    static std::vector<TQuRef<KYxRigidSetInstance2>> GetSketchBlockInstances(const KYxPlanarSketch& sketch);
    // The blocks that it shows, with those inside them, each once.
    static std::vector<TQuRef<KYxSketchRigidSetDef>> GetSketchBlockDefs(const KYxPlanarSketch& sketch);
    static std::vector<TQuRef<KYxSketchRigidSetDef>> GetAllSketchRigidSetDefs(const KYxFragment& fragment);

    // The same for blocks with the same content, whatever its parts are called.
    static size_t GetCheckSum(const KYxSketchRigidSetDef& block);
};
