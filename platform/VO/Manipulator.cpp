/*
 * By default a manipulator asks for no change of the model.
 */
#include "VO/Manipulator.h"

#include "ZOSrv/ChangeRequest.h"

SmartPtr<ZOxChangeRequest> VOxManipulator::GetRequest()
{
    return nullptr;
}
