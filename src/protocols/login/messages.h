#pragma once

#include "protocols/packet.h"
#include "protocols/role/messages.h"

// From the list of an account's roles into the world.
namespace login {

enum : protocols::TypeId {
    SRoleListType = 201,
    CCreateRoleType = 202,
    SCreateRoleType = 203,
    SCreateRoleFailType = 204,
    CSelectHeroType = 205,
    SSelectHeroType = 206,
    CRoleLoginType = 207,
    SRoleDataType = 208,
    CEnterWorldType = 209,
    SEnterWorldType = 210,
};

PROTOCOL_ENUM(CreateRoleFailReason, NameLengthTooShort, NameLengthTooLong, InvalidName,
              DuplicateName, CreateInProgress, InternalError, InvalidInviteRoleId)

struct RoleBrief {
    int playerId = 0; // cprotagonist
    std::string name;
    int level = 0;
    PROTOCOL_FIELDS(playerId, name, level)
};

struct RoleEntry {
    protocols::RoleId roleId = 0;
    RoleBrief roleInfo;
    bool selectedHero = false;
    PROTOCOL_FIELDS(roleId, roleInfo, selectedHero)
};

struct SRoleList {
    std::vector<RoleEntry> infos;
    PROTOCOL_MESSAGE(SRoleList, infos)
};

struct CCreateRole {
    std::string name;
    int avatarId = 0;                   // cprotagonist
    protocols::RoleId inviteRoleId = 0; // 0 for none
    PROTOCOL_MESSAGE(CCreateRole, name, avatarId, inviteRoleId)
};

struct SCreateRole {
    protocols::RoleId roleId = 0;
    PROTOCOL_MESSAGE(SCreateRole, roleId)
};

struct SCreateRoleFail {
    CreateRoleFailReason reason{};
    PROTOCOL_MESSAGE(SCreateRoleFail, reason)
};

struct CSelectHero {
    protocols::RoleId roleId = 0;
    int initRoleTemplateId = 0; // cinitrole
    PROTOCOL_MESSAGE(CSelectHero, roleId, initRoleTemplateId)
};

struct SSelectHero {
    RoleEntry roleinfo;
    PROTOCOL_MESSAGE(SSelectHero, roleinfo)
};

struct CRoleLogin {
    protocols::RoleId roleId = 0;
    PROTOCOL_MESSAGE(CRoleLogin, roleId)
};

struct SRoleData {
    protocols::RoleId RoleId = 0;
    role::RoleInfo info;
    PROTOCOL_MESSAGE(SRoleData, RoleId, info)
};

struct CEnterWorld {
    PROTOCOL_MESSAGE(CEnterWorld)
};

struct SEnterWorld {
    PROTOCOL_MESSAGE(SEnterWorld)
};

protocols::Factory factory();

} // namespace login
