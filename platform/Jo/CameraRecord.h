// What documents keep of a camera: from where it looks, and how much it shows.
#pragma once

#include "Jo/Camera.h"

struct JOxCameraRecord
{
    PkGePoint3d position, target;
    PkGeVector3d up;
    double fieldWidth = 0, fieldHeight = 0; // nominal; 0: there is no camera
    bool isPerspective = false;

    static JOxCameraRecord Of(const JOxWorldCamera& camera);

    bool IsEmpty() const { return fieldWidth <= 0 && fieldHeight <= 0; }
    void ApplyTo(JOxWorldCamera& camera) const; // its picture keeps its shape
    JOxCameraRecord TransformedBy(const PkGeMatrix3d& matrix) const;

    bool operator==(const JOxCameraRecord&) const = default;

    template <class Archive> friend void TQuFields(Archive& archive, JOxCameraRecord& record)
    {
        archive(record.position, record.target, record.up, record.fieldWidth, record.fieldHeight, record.isPerspective);
    }
};
