// What a view shows behind its scene: the colours or the picture of the colour scheme, or the environment that lights
// the model.
#pragma once

#include "JOData/Color.h"
#include "pkge232/Geometry3d.h"

#include <memory>
#include <string>

class JOxCamera;
class JOxImageDesc;
class JOxImageDrawTarget;
class ZOxSceneDoc;

struct VOxBackdrop
{
    JOxColor top{}, bottom{};
    std::wstring image{}; // a file, or a picture of a resource library; empty: the colours

    struct Environment
    {
        std::shared_ptr<const JOxImageDesc> picture{}; // null: none is shown
        float rotation = 0;                            // degrees, about the vertical axis
        float scale = 1;
        float exposure = 0; // each step doubles its light
        bool usesToneMapping = true;
        PkGeVector3d front{}, up{}; // of the document

        bool operator==(const Environment&) const = default;
    };
    Environment environment{};

    static VOxBackdrop Of(const ZOxSceneDoc* document); // as the user's settings and the document want it
    void DrawOn(JOxImageDrawTarget& picture, const JOxCamera& camera) const;
    bool operator==(const VOxBackdrop&) const = default;
};
