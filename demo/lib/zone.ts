/** The platform writes its times by the schools' clock, whatever machine it runs on. Imported before all that has dates. */
process.env.TZ = 'Asia/Shanghai'
