// Horses, dogs and the golem.
#pragma once

#include "engine/render/Renderer.h"

#include <optional>

namespace brakken {

enum class ETack { None, Saddle, Trapper };

struct HorseLook {
    Color m_Coat = Hex(0x8A5634), m_Mane = Hex(0x33241C);
    std::optional<Color> m_Sock;  // a darker coat unless set
    ETack m_eTack = ETack::Saddle;
    Color m_Cloth = Hex(0xA63D30), m_Trim = Hex(0xC99A45);
};

ModelPtr MakeHorse(const HorseLook& look);
ModelPtr MakeDog();
ModelPtr MakeChupacabra();
ModelPtr MakeCrocodile(const Color& hide, const Color& belly);
ModelPtr MakeGolem();

}  // namespace brakken
