using Rig;

// dotnet run -c Release --project tests/rig -- --players 80 --seconds 60; Settings.cs lists the other options.
return args is [PlayerProcess.command, ..] ? PlayerProcess.Run(args[1..]) : Match.Run(Settings.Read(args));
