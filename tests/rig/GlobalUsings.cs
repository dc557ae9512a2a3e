global using Engine;
global using Game;
global using Utilities;
global using Utilities.Networking;
global using Component = Engine.Component;
global using Random = Engine.Random;
global using Steps = System.Collections.Generic.IEnumerator<Engine.Wait>;
