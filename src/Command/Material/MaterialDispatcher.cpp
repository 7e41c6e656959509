#include "Command/Material/MaterialDispatcher.h"

#include "Command/Material/TavrineInteractor.h"

QVxMaterialDispatcher::QVxMaterialDispatcher(WAxTavrineInteractor* interactor) : m_interactor(interactor) {}
