global using BackendPlatform.Service;
global using Engine;
global using Game;
