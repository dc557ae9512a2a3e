global using Engine;
global using NUnit.Framework;
global using Utilities;
global using Utilities.Networking;
global using Utilities.Recycling;
global using Utilities.Singletons;
global using Component = Engine.Component;
global using Random = Engine.Random;
global using Steps = System.Collections.Generic.IEnumerator<Engine.Wait>;
