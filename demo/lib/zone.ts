/** All times are in the schools' time zone, on any machine. Import this before modules that use dates. */
process.env.TZ = 'Asia/Shanghai'
